#pragma once

// The loading of the campaign, and what a battle asks of it.
void addCampaignFeatures();
