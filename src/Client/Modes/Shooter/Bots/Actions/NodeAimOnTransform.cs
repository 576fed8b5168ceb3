using Client;

namespace Quorrels.AI;

/// <summary>Aims as a person would: a little late, and a little beside; whoever stands still is in danger even from the worst.</summary>
public sealed class NodeAimOnTransform : TreeTask
{
    const float resettimeDuration = 2;
    /// <summary>Degrees by which nobody misses more who aims at somebody slower than that.</summary>
    const float kWorstAtRest = 18, kAtRest = 0.5f;

    public SharedExtnalAimNode _extnalAimNode = new();
    public SharedCharacterHandleWeapon sharedCharacterHandleWeapon = new();
    public SharedPwInputController currController = new();
    public SharedPwInputController target = new();
    public SharedVariable<Node?> sharedTargetTransform = new();
    /// <summary>What is farther away he does not aim at: he looks where he walks.</summary>
    public SharedVariable<float> aimDistanceRange = new();
    public SharedVariable<float> AimQuickness = new();
    /// <summary>Degrees that he may miss by, to either side.</summary>
    public SharedVariable<float> AimAngleRange = new();

    Vector2 mAim;
    float mAccuracy;
    double mDrawnAt;

    PWInputController Me => currController.Value!;
    bool IsAtRest => target.Value is { } enemy && enemy.Walking.Velocity.Length() < kAtRest;
    float MostMissed => IsAtRest ? Math.Min(AimAngleRange.Value, kWorstAtRest) : AimAngleRange.Value;

    public override void OnStart()
    {
        _extnalAimNode.Value._aimOnTransform = this;
        mAim = Me.GetCurrentAim();
        if (mAim == Vector2.Zero && Scenes.FindTag("MapCenter") is { } middle) mAim = BotSenses.Unit(middle.WorldPosition - Me.Node.WorldPosition);
        DrawAccuracy();
    }

    public override TreeStatus OnUpdate()
    {
        if (Clock.Now - mDrawnAt > resettimeDuration) DrawAccuracy();
        return TreeStatus.Running;
    }

    public override void OnEnd() => _extnalAimNode.Value._aimOnTransform = null;

    public void UpdateAim()
    {
        mAim = Vector2.Lerp(mAim, Wanted(), Math.Clamp(Clock.Delta * AimQuickness.Value, 0, 1));
        NodeAimInMoveDirection.Point(Me, sharedCharacterHandleWeapon.Value, mAim);
    }

    Vector2 Wanted()
    {
        if (sharedTargetTransform.Value is { } point && point.WorldPosition - Me.Node.WorldPosition is var way && way.Length() <= aimDistanceRange.Value)
            return ToOneSide(Vector2.Transform(BotSenses.Unit(way), Matrix3x2.CreateRotation(float.DegreesToRadians(mAccuracy * MostMissed))));
        return Me.Walking.Movement.X == 0 ? mAim : new(MathF.Sign(Me.Walking.Movement.X), 0);
    }

    /// <summary>Straight up or down he would not know which way to look.</summary>
    static Vector2 ToOneSide(Vector2 way) => way.X == 0 ? new(way.Y, way.Y) : way;

    void DrawAccuracy() => (mAccuracy, mDrawnAt) = (Util.GetRandomNumber(-1f, 1f), Clock.Now);
}
