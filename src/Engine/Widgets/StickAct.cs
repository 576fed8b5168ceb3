namespace Engine;

/// <summary>What a <see cref="Stick"/> reports to its handlers.</summary>
public enum StickAct { Pressed, Stopped, ShootStarted, ShootStopped, DraggedPast, DraggedBack, ReleasedPast, ReleasedBelow, HeldPast }
