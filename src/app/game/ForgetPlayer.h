#pragma once

// Deletes all that this device knows of its player. Only while no service is left that could write it again.
void ForgetPlayer();
