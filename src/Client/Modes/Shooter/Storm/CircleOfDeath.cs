using System.Collections;
using Client;
using Protocol.Rooms;

namespace MainGame.Scripts.Game;

/// <summary>
/// The safe zone of a team match, a rectangle that appears late and shrinks. Each client reports which of the players it controls are outside, and
/// the server hurts them.
/// </summary>
public sealed class CircleOfDeath : Component
{
    /// <summary>Players respawn at a point that will still be in the shrinking zone after this many seconds.</summary>
    const float kRespawnSafetyTime = 4;

    /// <summary>Distance in units that respawn points keep from the edge of the zone.</summary>
    const float kRespawnMargin = 2;

    /// <summary>Size of the area in which players are looked for.</summary>
    [Field] Vector2 MaxSize = new(150, 150);
    [Field] Vector2 StartingSize = new(90, 90);
    [Field] Vector2 StoppingSize = new(10, 10);
    /// <summary>Greatest distance on each axis between the centre of the zone and this node.</summary>
    [Field] Vector2 DetectionOriginOffset;
    [Field] Layers TargetLayer;
    [Field] int OverlapMaximum = 12;
    [Field] float TargetCheckFrequency = 1;
    [Field] Node circleOfDeathVision = null!;
    [Field] SafeZonePicture safeZoneVision = null!;
    readonly List<PWPlayerController> allTargets = [];
    /// <summary>Buffer for the players that are found, inside the zone or outside.</summary>
    Collider[] safeTargets = [];
    /// <summary>Centre of the area in which players are looked for.</summary>
    Vector2 initialCenter;
    /// <summary>Centre of the safe zone. It stays the same while the zone shrinks.</summary>
    Vector2 startingCenter;
    Vector2 currentSize;
    float enclosingSpeed;
    double _lastTargetCheckTimestamp;
    bool _init, isActive;

    public static CircleOfDeath? Instance { get; private set; }
    /// <summary>The current safe zone; null until it appears.</summary>
    public Box? safeZone { get; private set; }

    static GameManager Game => GameManager.GetInstance();
    static State? Room => Game.GameData.State;
    static float ActivationDelay => (float)MatchRules.Of<TeamRules>().Circle.After;

    /// <summary>Seconds since the start of the round.</summary>
    public static float GetTimePassedInSeconds()
    {
        Actor? room = Room.Game();
        string timerId = room.FindOne<Status>(Types.STATUS, Ids.TDM_STATUS)?.TimerId ?? "";
        if (room.GetTimer(timerId) is not { } timer) return 0;
        return MathF.Max(0, (timer.TimeFull - timer.TimeLeft) / 1000f);
    }

    public static float GetAreaOfBox(Vector2 size) => size.X * size.Y;

    public bool IsInSafeZone(Vector2 position) => safeZone?.Contains(position) ?? true;

    /// <summary>Where a player respawns: at their spawn point, or farther inside if that point will soon be near the edge of the zone or outside.</summary>
    public Vector2 SafeRespawnPoint(Vector2 spawnPoint)
    {
        if (safeZone is null) return spawnPoint;
        var sizeSoon = Vector2.Max(StoppingSize, currentSize - new Vector2(enclosingSpeed * kRespawnSafetyTime));
        var reach = Vector2.Max(Vector2.Zero, sizeSoon / 2 - new Vector2(kRespawnMargin));
        var inside = Vector2.Clamp(spawnPoint, startingCenter - reach, startingCenter + reach);
        return StormHandler.FreePlace(this, spawnPoint, inside, kRespawnMargin);
    }

    public void Initialise()
    {
        allTargets.Clear();
        safeTargets = new Collider[OverlapMaximum];
        // The room code serves as the seed, so that all clients get the same centre.
        int seed = 0;
        foreach (char letter in Room.GeneralSettings()?.code ?? "") seed = unchecked(seed * 31 + letter);
        var random = new Random(seed);
        // From -1 to 1 on each axis.
        var direction = new Vector2(random.NextSingle(), random.NextSingle()) * 2 - Vector2.One;
        initialCenter = Node.WorldPosition;
        startingCenter = initialCenter + direction * DetectionOriginOffset;
        enclosingSpeed = GameSettingsManager.ConfigDetails.CircleOfDeathSpeed;
        circleOfDeathVision.Active = false;
        _init = true;
    }

    public void Activate()
    {
        if (isActive || !_init) return;
        isActive = circleOfDeathVision.Active = true;
        QZ_MiniTasks.QZ_SoundManager.Instance.PlayAudioClip("Circle_Appears");
        PWConsoleMessageScript.Instance?.InitConsoleMessage(ScriptLocalization.Get("STORM IS APPROACHING"), showDelay: 0, hideDelay: 3);
        Run(ActivateCircleOfDeath());
    }

    public void Stop() => isActive = false;

    protected override void OnCreated() => Instance = this;

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    protected override void OnFirstFrame()
    {
        Initialise();
        Run(AttemptToActivateCircleOfDeath());
    }

    IEnumerator AttemptToActivateCircleOfDeath()
    {
        yield return Wait.Until(() => PWGameManager.Instance is { IsInitialised: true } && GetTimePassedInSeconds() >= ActivationDelay);
        Activate();
    }

    /// <summary>Shrinks the zone according to the round's timer, so that all clients show the same. Being outside hurts until the match ends.</summary>
    IEnumerator ActivateCircleOfDeath()
    {
        currentSize = StartingSize;
        while (isActive && Room.IsMatchRunning())
        {
            if (GetAreaOfBox(currentSize) > GetAreaOfBox(StoppingSize))
            {
                float shrunkBy = enclosingSpeed * (GetTimePassedInSeconds() - ActivationDelay);
                currentSize = Vector2.Max(StoppingSize, StartingSize - new Vector2(shrunkBy));
            }
            safeZone = BoxOf(startingCenter, currentSize);
            UpdateCircleOfDeathVision(currentSize);
            DetectUnsafeTargets();
            yield return null;
        }
    }

    void DetectAllTargets()
    {
        allTargets.Clear();
        foreach (var found in Physics.Find(BoxOf(initialCenter, MaxSize), safeTargets, TargetLayer))
            if (found.Node.GetAbove<PWPlayerController>() is { Player: not null } player && !allTargets.Contains(player)) allTargets.Add(player);
    }

    void DetectUnsafeTargets()
    {
        if (Clock.Now - _lastTargetCheckTimestamp < TargetCheckFrequency) return;
        _lastTargetCheckTimestamp = Clock.Now;
        // Players who were knocked out during the last search had no collider then.
        DetectAllTargets();
        foreach (var player in allTargets) SetPlayerAsVulnerable(player, !IsInSafeZone(player.Node.WorldPosition));
    }

    static void SetPlayerAsVulnerable(PWPlayerController player, bool isVulnerable)
    {
        if (Room.GetActorPlayer(player.Player?.Id) is not { } actor || !actor.IsPlayedHere() || actor.GetCTFPlayer() is { isKilled: true }) return;
        if (actor.GetPlayerVulnerable()?.isVulnerable != isVulnerable)
            actor.SetPlayerVulnerableComp(new PlayerVulnerable { isVulnerable = isVulnerable }, isBot: actor.IsBot());
    }

    void UpdateCircleOfDeathVision(Vector2 size) => safeZoneVision.Show(startingCenter, size / 2);

    static Box BoxOf(Vector2 center, Vector2 size) => new(center.X - size.X / 2, center.Y - size.Y / 2, size.X, size.Y);
}
