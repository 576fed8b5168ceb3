namespace Engine;

/// <summary>
/// What a <see cref="Stick"/> reports to its handlers. A joystick with a <see cref="Stick.Threshold"/> reports `ShootStarted` and `ShootStopped` in place
/// of `Pressed` and `Stopped`. "Past", "back" and "below" refer to that threshold.
/// </summary>
public enum StickAct { Pressed, Stopped, ShootStarted, ShootStopped, DraggedPast, DraggedBack, ReleasedPast, ReleasedBelow, HeldPast }
