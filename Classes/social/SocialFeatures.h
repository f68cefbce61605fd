#pragma once

// Guild, chat and mail.
void addSocialFeatures();
