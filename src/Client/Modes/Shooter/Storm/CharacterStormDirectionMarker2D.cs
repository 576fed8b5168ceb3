namespace Client;

/// <summary>Shows the way from a character to the next safe zone, on the ground and on the minimap.</summary>
public sealed class CharacterStormDirectionMarker2D : Ability
{
    [Field] MarkerSettings markerInGame = new();
    [Field] MarkerSettings markerMinimap = new();
    /// <summary>Distance from the character at which the line begins.</summary>
    [Field] float RotationCenterOffset;
    /// <summary>Centre of the next safe zone.</summary>
    Vector2 stormCenter;
    float safeZoneRadius;
    double enabledTimeStamp;
    bool isStormStarted;

    /// <summary>The line on the minimap, relative to the character; null while it is hidden.</summary>
    public Line? OnMinimap => markerMinimap.Marker is { Node.Active: true } line ? line : null;

    public override void Initialization()
    {
        float seconds = GameSettingsManager.ConfigDetails.StormMarkerDuration;
        markerInGame.DisableAfterTime = seconds > 0;
        markerInGame.EnabledDuration = seconds;
    }

    public override void ProcessAbility()
    {
        var stormDirection = stormCenter - Character.Node.WorldPosition;
        float distance = stormDirection.Length() - safeZoneRadius;
        bool isOutside = distance > 0;
        bool isNeeded = isStormStarted && AbilityAuthorized && isOutside;
        Show(markerInGame, isNeeded, stormDirection, distance);
        Show(markerMinimap, isNeeded, stormDirection, distance);
    }

    protected override void OnEnabled() => Bus<MMStormStartedEvent>.Raised += OnStormStarted;

    protected override void OnDisabled() => Bus<MMStormStartedEvent>.Raised -= OnStormStarted;

    void OnStormStarted(MMStormStartedEvent wave)
    {
        isStormStarted = true;
        stormCenter = wave.EndingCenter;
        safeZoneRadius = (float)wave.SafeZoneRadius;
        enabledTimeStamp = Clock.Now;
    }

    /// <summary>Draws the marker, or hides it if it isn't needed or its time is over.</summary>
    /// <param name="distance">Distance to the safe zone.</param>
    void Show(MarkerSettings settings, bool isNeeded, Vector2 stormDirection, float distance)
    {
        if (settings.Marker is not { } line) return;
        bool isTimeOver = settings.DisableAfterTime && Clock.Now - enabledTimeStamp > settings.EnabledDuration;
        line.Node.Active = isNeeded && !isTimeOver;
        if (!line.Node.Active) return;
        var way = Vector2.Normalize(stormDirection);
        var markerStartPosition = way * RotationCenterOffset;
        float length = settings.setMarkerEndPoint ? settings.markerLength : distance;
        var markerEndPosition = way * length;
        line.Points.Clear();
        line.Points.Add(markerStartPosition);
        line.Points.Add(markerEndPosition);
        if (settings.Tip is { } tip)
        {
            // The image of the tip points up.
            tip.Angle = float.RadiansToDegrees(MathF.Atan2(way.Y, way.X)) - 90;
            tip.Position = markerEndPosition;
        }
    }
}
