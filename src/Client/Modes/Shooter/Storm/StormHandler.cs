using System.Collections;
using Protocol.Rooms;
using Acs = Protocol.Rooms.Acs;

namespace Client;

/// <summary>Moves the storm of a battle royale, with the same formula as the server.</summary>
public sealed class StormHandler : ActorCompListener
{
    const string STORM_ID_PREFIX = "c";
    /// <summary>Distance in units that respawning players keep from the edge, and the largest share of the radius that this distance may take.</summary>
    const float kRespawnMargin = 6, kMaxMarginShare = 0.3f;

    [Field] Feedbacks? stormFeedbacks;
    Storm? currentStorm;
    Wave? currentWave;
    Acs.Timer? waveTimer, coolDownTimer;
    int totalWaves;
    bool isStormStarted, isInitialised;

    public event Action<int>? OnStormStarted;
    public event Action? OnStormStopped;

    public static StormHandler? Instance { get; private set; }
    public Wave? CurrentWave => currentWave;
    public Acs.Timer? WaveTimer => waveTimer;
    public Acs.Timer? CoolDownTimer => coolDownTimer;
    public Storm? CurrentStorm => currentStorm;
    public double currentRadius { get; private set; }
    public Vector2 currentCenter { get; private set; }

    static State? Room => GameManager.GetInstance().GameData.State;

    public static StormComp? GetStormData() => Room.Game().FindOne<StormComp>(Types.STORM);
    public StormComp? GetStormDataForAi() => GetStormData();
    public float GetStormCurrentRadiusForAI() => (float)currentRadius;
    public Vector2 EndingCenter() => currentWave?.endingCenter ?? currentCenter;

    public double GetEndingRadius()
    {
        if (currentWave is null || waveTimer is null) return currentRadius;
        return currentWave.GetStoppingRadius(waveTimer.TimeFull);
    }

    /// <summary>Where a player respawns: at their spawn point, or farther inside if the storm comes near that point by the end of this wave.</summary>
    public Vector2 SafeRespawnPoint(Vector2 spawnPoint)
    {
        if (currentWave is null) return spawnPoint;
        Vector2 inside = WellInside(spawnPoint, EndingCenter(), (float)GetEndingRadius());
        return FreePlace(this, spawnPoint, inside, kRespawnMargin);
    }

    /// <summary>Returns the spawn point if it is safe, otherwise <paramref name="inside"/> or a point near it, without obstacles if possible.</summary>
    /// <param name="inside">The safe point that is nearest to the spawn point. Obstacles may stand there.</param>
    internal static Vector2 FreePlace(Component storm, Vector2 spawnPoint, Vector2 inside, float searchRadius)
    {
        if (inside == spawnPoint) return spawnPoint;
        return storm.Node.GetAbove<MapView>()?.Layout?.Walk.Nearest(inside, searchRadius, reachableFrom: spawnPoint) ?? inside;
    }

    /// <summary>The point in a circle that is nearest to a place, but keeps some distance from the edge.</summary>
    internal static Vector2 WellInside(Vector2 place, Vector2 center, float radius)
    {
        float margin = MathF.Min(kRespawnMargin, radius * kMaxMarginShare);
        float reach = radius - margin;
        float distance = Vector2.Distance(place, center);
        if (distance <= reach) return place;
        return center + (place - center) * reach / distance;
    }

    public Acs.Timer? GetTimer(string id) => Room.Game().GetTimer(id);

    protected override void OnCreated()
    {
        if (!Instance.IsAlive()) Instance = this;
    }

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        OnStormStarted += PlayStormFeedbacks;
        OnStormStopped += StopStormFeedbacks;
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        OnStormStarted -= PlayStormFeedbacks;
        OnStormStopped -= StopStormFeedbacks;
    }

    protected override void OnFirstFrame()
    {
        Run(AttemptToInitialise());
        Run(AttemptToStartStorm());
    }

    protected override void OnFrame()
    {
        waveTimer = GetTimer(Ids.STORM_WAVE_TIMER);
        coolDownTimer = GetTimer(Ids.STORM_COOLDOWN_TIMER);
        UpdateCurrentStorm();
    }

    protected override void OnActorCompUpdated(ActorCompUpdatedEventArgs e)
    {
        if (e.CompUpdated.Data is not StormComp data || currentWave is null) return;
        UpdateCurrentWave(data);
        // When the time of the match is up, the server closes the last circle. The storm has usually stopped by then, so it starts again.
        StartCurrentStorm();
    }

    IEnumerator AttemptToInitialise()
    {
        GatherStorm();
        yield return Wait.Until(() => PWGameManager.Instance is { IsInitialised: true });
        InitialiseStorms();
    }

    IEnumerator AttemptToStartStorm()
    {
        yield return Wait.Until(() => isInitialised && GetStormData() is not null);
        ActivateStorm(GetStormData()!);
    }

    void GatherStorm()
    {
        currentStorm = Node.GetBelow<Storm>(includeInactive: true);
        currentStorm?.ShowVisuals(false);
    }

    void InitialiseStorms()
    {
        currentStorm?.Initialise($"{STORM_ID_PREFIX}1");
        isInitialised = true;
    }

    void ActivateStorm(StormComp data)
    {
        UpdateCurrentWave(data);
        totalWaves = data.TotalWaves;
        StartCurrentStorm();
    }

    void StartCurrentStorm() => currentStorm?.Activate(currentRadius, currentCenter);

    static Wave GetWaveData(StormComp data) => new(data);

    /// <summary>Takes over the circle that the server sent. The client may have missed the end of the previous wave.</summary>
    void UpdateCurrentWave(StormComp data)
    {
        currentWave = GetWaveData(data);
        currentRadius = currentWave.startingRadius;
        currentCenter = currentWave.startingCenter;
        currentStorm?.UpdateStorm(currentRadius, currentCenter);
    }

    void UpdateCurrentStorm()
    {
        if (currentWave is not { } wave) return;
        if (coolDownTimer is { IsRunning: true })
        {
            if (isStormStarted) OnStormStopped?.Invoke();
            isStormStarted = false;
        }
        else if (waveTimer is { IsRunning: true } timer)
        {
            if (!isStormStarted) Announce(wave);
            UpdateCurrentStormParameters(wave, timer);
        }
        else if (waveTimer is { IsOver: true } endedTimer)
        {
            // In the pause before a wave, its timer counts as over, too. There is a cooldown timer then, even if it hasn't begun to run.
            bool isLastWaveOver = wave.number == totalWaves && coolDownTimer is null;
            if (!isLastWaveOver) return;
            UpdateCurrentStormParameters(wave, endedTimer);
            currentStorm?.Stop();
        }
    }

    void Announce(Wave wave)
    {
        isStormStarted = true;
        OnStormStarted?.Invoke(wave.number);
        MMStormStartedEvent.Trigger(wave.number, wave.endingCenter, GetEndingRadius());
    }

    void UpdateCurrentStormParameters(Wave wave, Acs.Timer timer)
    {
        // The radius is 0 if the timer has no length. The circle can't be calculated then.
        if (wave.GetStoppingRadius(timer.TimeFull) <= 0) return;
        (currentCenter, currentRadius) = wave.CircleAt(timer.TimeLeft, timer.TimeFull);
        currentStorm?.UpdateStorm(currentRadius, currentCenter);
    }

    void PlayStormFeedbacks(int waveNo)
    {
        currentStorm?.UpdateNextZoneVisual(GetEndingRadius(), EndingCenter());
        stormFeedbacks?.Node.WorldPosition = Camera.Main?.Node.WorldPosition ?? currentCenter;
        stormFeedbacks?.Play();
    }

    void StopStormFeedbacks() => stormFeedbacks?.Stop();

    /// <summary>One wave of the storm, in which the safe circle moves and shrinks.</summary>
    public sealed record Wave(int number, double speed, int damage, double startingRadius, Vector2 startingCenter, Vector2 endingCenter)
    {
        /// <summary>Reads a wave from a message, in which centres are in thousandths of a unit.</summary>
        public Wave(StormComp data) : this(data.WaveNumber, data.Speed, data.Damage, data.StartingRadius,
            new Vector2(data.StartingCenterX, data.StartingCenterY) / 1000, new Vector2(data.CenterX, data.CenterY) / 1000)
        {
        }

        /// <param name="totalTime">Milliseconds in which the circle shrinks. If they are below 1, the result is 0.</param>
        public double GetStoppingRadius(int totalTime) => totalTime < 1 ? 0 : startingRadius - speed * totalTime / 1000;

        public (Vector2 Center, double Radius) CircleAt(int timeLeft, int totalTime)
        {
            float shareOfTime = 1 - (float)timeLeft / totalTime;
            float shareMoved = StormComp.ShareMovedAfter(shareOfTime);
            return (Vector2.Lerp(startingCenter, endingCenter, shareMoved), double.Lerp(startingRadius, GetStoppingRadius(totalTime), shareMoved));
        }
    }
}
