using System.Numerics;

namespace Engine;

/// <summary>What a finger, a mouse, a keyboard or drive mode did, in the order in which it happened.</summary>
/// <param name="Position">On the canvas.</param>
/// <param name="Button">0 finger or left, 1 right, 2 middle.</param>
/// <param name="Text">The key's name or the typed text.</param>
/// <param name="Finger">0 is the mouse, which stays when it is released.</param>
/// <param name="Amount">Notches that the wheel turned: right and up.</param>
/// <param name="IsAnyHand">It doesn't tell what the player plays with, see <see cref="PlayedBy"/>.</param>
public readonly record struct InputEvent(
    InputKind Kind, Vector2 Position = default, int Button = 0, string Text = "", int Finger = 0, Vector2 Amount = default, bool IsAnyHand = false);

/// <summary>The kinds of <see cref="InputEvent"/>. A pointer is lost when the system takes the finger for a gesture of its own, or the focus.</summary>
public enum InputKind { PointerMoved, PointerDown, PointerUp, PointerLost, Wheel, KeyDown, KeyUp, Text }
