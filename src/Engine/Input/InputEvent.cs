using System.Numerics;

namespace Engine;

/// <summary>One event of a finger, the mouse or the keyboard, which may also come from drive mode.</summary>
/// <param name="Position">Position on the canvas.</param>
/// <param name="Button">0 for a finger or the left mouse button, 1 for the right and 2 for the middle button.</param>
/// <param name="Text">Name of the key, or the typed text.</param>
/// <param name="Finger">0 for the mouse; fingers are counted from 1.</param>
/// <param name="Amount">Notches that the mouse wheel was turned, to the right and up.</param>
/// <param name="HidesDevice">True if the event must not affect <see cref="PlayedBy"/>, as for taps of drive mode.</param>
public readonly record struct InputEvent(
    InputKind Kind, Vector2 Position = default, int Button = 0, string Text = "", int Finger = 0, Vector2 Amount = default, bool HidesDevice = false);

/// <summary>
/// Kinds of <see cref="InputEvent"/>. PointerLost means that the system has ended a press, for a gesture of its own or because the window has lost the focus.
/// </summary>
public enum InputKind { PointerMoved, PointerDown, PointerUp, PointerLost, Wheel, KeyDown, KeyUp, Text }
