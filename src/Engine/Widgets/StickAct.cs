using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

public enum StickAct { Pressed, Stopped, ShootStarted, ShootStopped, DraggedPast, DraggedBack, ReleasedPast, ReleasedBelow, HeldPast }
