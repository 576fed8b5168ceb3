using System.Numerics;
using Engine;
using Maps;

namespace Arena;

public class ArenaInput : Component
{
    public string PlayerId { get; set; } = "";
    public bool Detects { get; set; }
    public Vector2 PrimaryMovement { get; set; }
    public Vector2 SecondaryMovement { get; set; }
    public Action? AimStarted { get; set; }
    public Action<Vector2>? AimInput { get; set; }
    public Action<Vector2>? AimReleased { get; set; }
    public void SetConsumableAim(Vector2 value) => throw new NotImplementedException();
    public void SetAimInputReleased() => throw new NotImplementedException();
}
