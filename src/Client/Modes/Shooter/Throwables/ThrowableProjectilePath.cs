using Client;
using Protocol.Rooms;

namespace ThrowableWeaponSystem;

/// <summary>The arc of a throw, whose direction, length and height depend on the joystick.</summary>
public sealed class ThrowableProjectilePath : Component
{
    /// <summary>Squared length of the joystick input below which the joystick counts as centred.</summary>
    const float kNoInput = 1e-10f;
    /// <summary>Weakest joystick input for a throw at a point. Inputs are sent in thousandths, so a weaker one could lose its direction.</summary>
    const float kMinInput = 0.03f;

    [Field] Node visual = null!;
    [Field] Node visualContainer = null!;
    [Field] Node pathTransform = null!;
    [Field] Node fillerTransform = null!;
    [Field] DottedLine lineRenderer = null!;
    [Field] ThrowableProjectileWeaponLineRenderer? throwableProjectileWeaponLineRenderer;
    [Field] List<Node> prespectiveTransforms = [];
    [Field] Config _projectilePathConfig = new();
    Vector2 _input;
    bool _isToggleable = true;
    Modifiers _modifiers = null!;

    public Modifiers SituationModifiers => _modifiers;
    public Config ConfigData => _projectilePathConfig;
    /// <summary>The points of the arc in world coordinates.</summary>
    public List<Vector2> Points => [.. lineRenderer.Points];
    public Vector2 LandPoint => lineRenderer.Points.Count > 0 ? lineRenderer.Points[^1] : Vector2.Zero;

    public void UpdateInput(Vector2 input)
    {
        // The modifiers are computed from this field.
        _input = input;
        float sideways = _modifiers.Angular;
        float strength = _modifiers.Range;
        var config = _projectilePathConfig;
        visualContainer.Active = input.LengthSquared() >= kNoInput;
        pathTransform.Angle = float.RadiansToDegrees(MathF.Atan2(input.Y, input.X));
        float length = float.Lerp(config.MinimumRange, config.MaximumRange, strength);
        float height = ArcHeight(sideways, strength);
        // For a throw to the left the path is turned upside down. The arc must still curve upwards.
        bool isToTheLeft = input.X < 0;
        pathTransform.Scale = new(length, isToTheLeft ? -height : height);
        // The nodes that shape a steep arc are shifted along the throw towards the top of the screen, as in perspective.
        float towardsTop = input.Y > 0 ? 1 : -1;
        float pull = towardsTop * config.PrespectivePull * (1 - sideways);
        foreach (var shifted in prespectiveTransforms) shifted.Position = new(pull, 0);
        fillerTransform.Scale = new(config.AreaOfEffectRange);
    }

    public Vector2 UpdateAccordingToTargetPnt(Vector2 dropPoint)
    {
        var input = InputFor(dropPoint);
        UpdateInput(input);
        return input;
    }

    /// <summary>The joystick input that throws to a point, or as near to it as possible.</summary>
    public Vector2 InputFor(Vector2 dropPoint)
    {
        var config = _projectilePathConfig;
        var way = dropPoint - Node.WorldPosition;
        var direction = way == Vector2.Zero ? Vector2.UnitX : Vector2.Normalize(way);
        float strength = (way.Length() - config.MinimumRange) / (config.MaximumRange - config.MinimumRange);
        return direction * Math.Clamp(strength, kMinInput, 1);
    }

    public bool CanThrowOnDropPoint(Vector2 dropPoint)
    {
        float distance = Vector2.Distance(Node.WorldPosition, dropPoint);
        return distance > _projectilePathConfig.MinimumRange && distance < _projectilePathConfig.MaximumRange;
    }

    public void SetActivePathVisual(bool value) => visual.Active = value && _isToggleable;
    public void SetToggleablityPathVisual(bool value) => _isToggleable = value;

    public void UpdatePathExplicitly()
    {
        throwableProjectileWeaponLineRenderer?.DrawPath();
        fillerTransform.WorldPosition = LandPoint;
    }

    protected override void OnCreated()
    {
        var grenade = MatchRules.Of<ShooterRules>().PowerUps[Powerup.GRENADE];
        _projectilePathConfig._maximumRange = grenade.Range;
        _projectilePathConfig._areaOfEffectScale = (float)grenade.Radius;
        _modifiers = new Modifiers(this);
        throwableProjectileWeaponLineRenderer?.Initialize(lineRenderer);
        visual.Active = false;
    }

    protected override void OnLateFrame()
    {
        if (visual.Active) UpdatePathExplicitly();
    }

    /// <summary>Height of the arc. A long throw has a higher arc than a short one, and a throw to the side a higher one than a steep throw.</summary>
    /// <param name="sideways">1 for a throw to the side, 0 for one straight up or down the screen.</param>
    /// <param name="strength">0 for the shortest throw, 1 for the longest.</param>
    float ArcHeight(float sideways, float strength)
    {
        // The more a throw goes up or down the screen, the lower both limits are, and the nearer the height is to the lower limit.
        float lowest = sideways * _projectilePathConfig.MinimumHeight;
        float highest = sideways * _projectilePathConfig.MaximumHeight;
        float height = float.Lerp(lowest, highest, sideways * strength);
        // The arc always curves upwards, also if a configuration has negative heights.
        return MathF.Abs(height);
    }

    /// <summary>Range, height, duration and look of a throw.</summary>
    public sealed record Config
    {
        public Ease _speedEase = Ease.Linear, _scaleEaseIn = Ease.OutQuad, _scaleEaseOut = Ease.InQuad;
        public float _rangeMultiplier = 1, _minimumRange, _maximumRange;
        public float _heightMultiplier = 1, _minimumHeight, _maximumHeight;
        public float _durationMultiplier = 1, _maximumDuration;
        /// <summary>When the target mark begins to fill and when the grenade appears, as shares of the flight time without its multiplier.</summary>
        public float _aboutToHitGroundTriggerTime, _projectileShowStartTime;
        public float _scaleMultiplier = 1, _maximumScale = 1;
        public float _projectileRotationPerSecModifier = 1, _projectileRotationPerSecScale;
        public float _areaOfEffectMultipier = 1, _areaOfEffectScale;
        public float PrespectivePull;

        public Ease SpeedEase => _speedEase;
        public Ease ScaleEaseIn => _scaleEaseIn;
        public Ease ScaleEaseOut => _scaleEaseOut;
        public float MinimumRange => _minimumRange * _rangeMultiplier;
        public float MaximumRange => _maximumRange * _rangeMultiplier;
        public float MinimumHeight => _minimumHeight * _heightMultiplier;
        public float MaximumHeight => _maximumHeight * _heightMultiplier;
        public float MaximumDuration => _maximumDuration * _durationMultiplier;
        public float AboutToHitTriggertime => _maximumDuration * _aboutToHitGroundTriggerTime;
        public float ProjectileShowStartTime => _maximumDuration * _projectileShowStartTime;
        public float MaximumScale => _maximumScale * _scaleMultiplier;
        public float AreaOfEffectRange => _areaOfEffectMultipier * _areaOfEffectScale;
        public float ProjectileRotationPerSec => _projectileRotationPerSecModifier * _projectileRotationPerSecScale;
    }

    /// <summary>Direction and length of the aimed throw, as values from 0 to 1.</summary>
    public sealed class Modifiers(ThrowableProjectilePath path)
    {
        /// <summary>1 for a throw to the side, 0 for one straight up or down.</summary>
        public float Angular
        {
            get
            {
                Vector2 input = path._input;
                if (input.LengthSquared() < kNoInput) return 1;
                float steepness = MathF.Atan2(MathF.Abs(input.Y), MathF.Abs(input.X));
                return 1 - steepness / (MathF.PI / 2);
            }
        }

        /// <summary>0 for the shortest throw, 1 for the longest.</summary>
        public float Range => MathF.Min(1, path._input.Length());
    }
}
