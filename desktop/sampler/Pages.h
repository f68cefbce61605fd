#pragma once
#include "engine/nodes/Node.h"

namespace sampler {

// Each fills an empty page of kPageWidth x kPageHeight design pixels.
void picturesPage(engine::Node* page);
void framesPage(engine::Node* page);
void textPage(engine::Node* page);
void buttonsPage(engine::Node* page);
void guidePage(engine::Node* page);
void fieldsPage(engine::Node* page);
void iconsPage(engine::Node* page);
void boxesPage(engine::Node* page);
void vipPage(engine::Node* page);
void accountsPage(engine::Node* page);
void listsPage(engine::Node* page);
void markupPage(engine::Node* page);
void movementPage(engine::Node* page);
void figuresPage(engine::Node* page);

constexpr float kPageWidth = 1056, kPageHeight = 468;

}  // namespace sampler
