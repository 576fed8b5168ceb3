using Client;

namespace VelMora;

/// <summary>Positions of text and hand relative to a highlighted control, and how the hand moves.</summary>
public readonly record struct TutorialPointerDetailsArgs(Vector2 handPosOffset, AnimType animType, Vector2 textPosOffset, float handRotation);
