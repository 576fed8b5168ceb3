using Client;

namespace Quorrels.AI;

/// <summary>Strafes for a random time, and changes direction in front of walls.</summary>
public sealed class NodeStrafeAction : TreeTask
{
    const float kLookAhead = 3.5f;
    static readonly float[] TestDirectionsOffsets = [-1.5f, -0.75f, 0, 0.75f, 1.5f];

    public SharedExternalStrafeNode externalStrafeNode = new();
    public SharedVariable<Vector2> aimPosition = new();
    public SharedPwInputController pyInputController = new();
    public Layers ObstaceMask = BotSenses.Obstacles;
    public float strafeDurationMin = 0.5f, strafeDurationMax = 1;

    Vector2 perpendicularDirection;
    double mEndsAt;
    bool IsInitialized;

    /// <summary>Returns the direction if there is no wall ahead, otherwise the opposite one. Between two walls, returns a direction along them.</summary>
    public static Vector2 Avoid(Vector2 place, Vector2 direction, Layers walls)
    {
        var across = new Vector2(-direction.Y, direction.X);
        foreach (float offset in TestDirectionsOffsets)
        {
            var from = place + across * offset;
            bool isWallAhead = Physics.Ray(from, direction * kLookAhead, walls) is not null;
            if (!isWallAhead) continue;
            bool isWallBehind = Physics.Ray(from, -direction * kLookAhead, walls) is not null;
            return isWallBehind ? across : -direction;
        }
        return direction;
    }

    public override void OnStart()
    {
        externalStrafeNode.Value.StrafeAction = this;
        IsInitialized = true;
        mEndsAt = Clock.Now + Util.GetRandomNumber(strafeDurationMin, strafeDurationMax);
        var direction = BotSenses.Unit(aimPosition.Value - Node.WorldPosition);
        int side = App.Random.Next(2) == 0 ? -1 : 1;
        perpendicularDirection = new Vector2(-direction.Y, direction.X) * side;
    }

    public override TreeStatus OnUpdate() => Clock.Now > mEndsAt ? TreeStatus.Success : TreeStatus.Running;

    public override void OnEnd()
    {
        IsInitialized = false;
        pyInputController.Value!.Walking.Movement = Vector2.Zero;
    }

    /// <summary>Called in every frame by <see cref="ExternalStrafeNode"/>, since the behaviour tree may run less often.</summary>
    public void UpdateStrafe()
    {
        if (IsInitialized) pyInputController.Value!.Walking.Movement = perpendicularDirection;
    }

    /// <summary>Called in every step of the physics by <see cref="ExternalStrafeNode"/>.</summary>
    public void FixedUpdateStrafe()
    {
        if (IsInitialized && perpendicularDirection != Vector2.Zero) perpendicularDirection = Avoid(Node.WorldPosition, perpendicularDirection, ObstaceMask);
    }
}
