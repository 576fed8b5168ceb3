using Client;

namespace Quorrels.AI;

/// <summary>Aims at the target like a human: with some delay and inaccuracy. Even the worst bots can hit a target that stands still.</summary>
public sealed class NodeAimOnTransform : TreeTask
{
    const float resettimeDuration = 2;
    /// <summary>Largest miss in degrees while the target hardly moves, and the speed in units per second below which that applies.</summary>
    const float kMaxMissAtRest = 18, kRestSpeed = 0.5f;

    public SharedExtnalAimNode _extnalAimNode = new();
    public SharedCharacterHandleWeapon sharedCharacterHandleWeapon = new();
    public SharedPwInputController currController = new();
    public SharedPwInputController target = new();
    public SharedVariable<Node?> sharedTargetTransform = new();
    /// <summary>Distance up to which the bot aims at the target. Beyond it, the bot aims where it walks.</summary>
    public SharedVariable<float> aimDistanceRange = new();
    public SharedVariable<float> AimQuickness = new();
    /// <summary>The largest miss in degrees, to either side.</summary>
    public SharedVariable<float> AimAngleRange = new();

    Vector2 mAim;
    /// <summary>The present miss as a share of <see cref="MaxMiss"/>. The sign stands for the side.</summary>
    float mMissShare;
    double mChosenAt;

    PWInputController Me => currController.Value!;
    bool IsAtRest => target.Value is { } enemy && enemy.Walking.Velocity.Length() < kRestSpeed;
    float MaxMiss => IsAtRest ? Math.Min(AimAngleRange.Value, kMaxMissAtRest) : AimAngleRange.Value;

    public override void OnStart()
    {
        _extnalAimNode.Value._aimOnTransform = this;
        mAim = Me.GetCurrentAim();
        if (mAim == Vector2.Zero && Scenes.FindTag("MapCenter") is { } middle) mAim = BotSenses.Unit(middle.WorldPosition - Me.Node.WorldPosition);
        ChooseMiss();
    }

    public override TreeStatus OnUpdate()
    {
        if (Clock.Now - mChosenAt > resettimeDuration) ChooseMiss();
        return TreeStatus.Running;
    }

    public override void OnEnd() => _extnalAimNode.Value._aimOnTransform = null;

    /// <summary>Turns the aim. Called in each frame, since <see cref="OnUpdate"/> may run less often.</summary>
    public void UpdateAim()
    {
        mAim = Vector2.Lerp(mAim, WantedAim(), Math.Clamp(Clock.Delta * AimQuickness.Value, 0, 1));
        NodeAimInMoveDirection.Point(Me, sharedCharacterHandleWeapon.Value, mAim);
    }

    Vector2 WantedAim()
    {
        if (sharedTargetTransform.Value is { } point)
        {
            var offset = point.WorldPosition - Me.Node.WorldPosition;
            float miss = float.DegreesToRadians(mMissShare * MaxMiss);
            if (offset.Length() <= aimDistanceRange.Value)
            {
                var aim = Vector2.Transform(BotSenses.Unit(offset), Matrix3x2.CreateRotation(miss));
                return ToOneSide(aim);
            }
        }
        return Me.Walking.Movement.X == 0 ? mAim : new(MathF.Sign(Me.Walking.Movement.X), 0);
    }

    /// <summary>Tilts an aim that points straight up or down by 45 degrees, since the bot has to face one side or the other.</summary>
    static Vector2 ToOneSide(Vector2 aim) => aim.X == 0 ? new(aim.Y, aim.Y) : aim;

    void ChooseMiss()
    {
        mMissShare = Util.GetRandomNumber(-1f, 1f);
        mChosenAt = Clock.Now;
    }
}
