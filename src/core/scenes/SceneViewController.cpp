/*
 * Supplies the component field list of this abstract class, which is empty.
 */
#include "core/scenes/SceneViewController.h"

COMPONENT_FIELDS(SceneViewController)
