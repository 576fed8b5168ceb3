using Client;

namespace VelMora;

/// <summary>Where text and hand stand beside what a step shows.</summary>
public readonly record struct TutorialPointerDetailsArgs(Vector2 handPosOffset, AnimType animType, Vector2 textPosOffset, float handRotation);
