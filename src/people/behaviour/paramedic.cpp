#include "people/behaviour/behaviour.h"

void ai_state_ambu(objHuman& person) { person.aiState = AiState::wander; }
