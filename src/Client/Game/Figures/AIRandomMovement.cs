namespace Client;

/// <summary>Moves a bot in random directions, which change after a while and in front of obstacles.</summary>
public class AIRandomMovement : Component
{
    [Field] public float ColliderMultiplier = 2;

    /// <summary>Despite its name, the seconds between two checks for obstacles.</summary>
    [Field] public float ObstaclesCheckFrequency = 1;
    [Field] public float MaximumDurationInADirection = 2;

    /// <summary>Despite its name, the seconds that must pass from the start of one rest until the next one can start.</summary>
    [Field] public float HaltDuration = 2;
    [Field] public float MinimumHaltDuration = 4, MaximumHaltDuration = 10;

    /// <summary>Range from which <see cref="MaximumDurationInADirection"/> is chosen for each bot.</summary>
    [Field] public float MinimumStartDuration = 4, MaximumStartDuration = 10;
    [Field] public Layers ObstacleLayerMask = Layers.Of("Obstacles");
    [Field] public Vector2 MinimumRandomDirection = new(-1), MaximumRandomDirection = new(1);
    [Field] public bool HaltRandomly;

    protected Vector2 _direction;
    AcsLobbyPlayerController? acsLobbyPlayerController;
    Collider? _collider;
    double _lastObstacleDetectionTimestamp, _lastDirectionChangeTimestamp, _lastHaltedDurationTimestamp;

    protected override void OnCreated()
    {
        _collider = Node.Get<Collider>();
        acsLobbyPlayerController = Node.Get<AcsLobbyPlayerController>();
        MaximumDurationInADirection = Util.GetRandomNumber(MinimumStartDuration, MaximumStartDuration);
        _lastDirectionChangeTimestamp = _lastHaltedDurationTimestamp = Clock.Now;
    }

    protected override void OnStep()
    {
        CheckForObstacles();
        CheckForDuration();
        Move();
        SetDirection();
    }

    protected virtual void Move() => acsLobbyPlayerController?.SetBotMovement(_direction);

    protected virtual void SetDirection()
    {
        if (acsLobbyPlayerController == null) return;
        if (_direction.X != 0) acsLobbyPlayerController.FlipPlayer(_direction.X > 0 ? Protocol.Rooms.Direction.RIGHT : Protocol.Rooms.Direction.LEFT);
        acsLobbyPlayerController.UpdatePlayerState(_direction.X != 0 ? PlayerState.Walk : PlayerState.Idle);
    }

    protected virtual void CheckForObstacles()
    {
        if (Clock.Now - _lastObstacleDetectionTimestamp < ObstaclesCheckFrequency) return;
        _lastObstacleDetectionTimestamp = Clock.Now;
        if (_collider == null || _direction == default) return;
        var bounds = _collider.Bounds;
        var size = new Vector2(bounds.Width, bounds.Height) * ColliderMultiplier;
        var middle = bounds.Center;
        var area = new Box(middle.X - size.X / 2, middle.Y - size.Y / 2, size.X, size.Y);
        bool isBlocked = Physics.Sweep(area, _direction, ObstacleLayerMask) != null;
        if (isBlocked) PickRandomDirection();
    }

    protected virtual void CheckForDuration()
    {
        if (Clock.Now - _lastDirectionChangeTimestamp > MaximumDurationInADirection) PickRandomDirection();
    }

    /// <summary>Picks a new direction. If it is time for a rest, the bot stands still instead.</summary>
    protected virtual void PickRandomDirection()
    {
        HaltDuration = Util.GetRandomNumber(MinimumHaltDuration, MaximumHaltDuration);
        _lastDirectionChangeTimestamp = Clock.Now;
        if (HaltRandomly && Clock.Now - _lastHaltedDurationTimestamp > HaltDuration)
        {
            _direction = default;
            _lastHaltedDurationTimestamp = Clock.Now;
            return;
        }
        _direction = new(Util.GetRandomNumber(MinimumRandomDirection.X, MaximumRandomDirection.X),
            Util.GetRandomNumber(MinimumRandomDirection.Y, MaximumRandomDirection.Y));
    }
}
