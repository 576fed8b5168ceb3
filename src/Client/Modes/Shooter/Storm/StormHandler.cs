using System.Collections;
using Protocol.Rooms;
using Acs = Protocol.Rooms.Acs;

namespace Client;

/// <summary>Lets the storm close in exactly as the room reckons it.</summary>
public sealed class StormHandler : ActorCompListener
{
    const string STORM_ID_PREFIX = "c";
    /// <summary>Units by which who comes back keeps off the edge, and the share of the radius that they may take at most.</summary>
    const float kOffEdge = 6, kOffEdgeAtMost = 0.3f;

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
    public double GetEndingRadius() => currentWave is { } wave && waveTimer is { } timer ? wave.GetStoppingRadius(timer.TimeFull) : currentRadius;

    /// <summary>Where somebody comes back into the match if the storm takes his landing place: the nearest free one that this wave spares.</summary>
    public Vector2 Shelter(Vector2 landing)
    {
        if (currentWave is null) return landing;
        return FreePlace(this, landing, WellInside(landing, EndingCenter(), (float)GetEndingRadius()), kOffEdge);
    }

    internal static Vector2 FreePlace(Component storm, Vector2 landing, Vector2 inside, float margin) =>
        inside == landing ? landing : storm.Node.GetAbove<MapView>()?.Layout?.Walk.Nearest(inside, margin, landing) ?? inside;

    internal static Vector2 WellInside(Vector2 place, Vector2 center, float radius)
    {
        float reach = radius - MathF.Min(kOffEdge, radius * kOffEdgeAtMost), distance = Vector2.Distance(place, center);
        return distance <= reach ? place : center + (place - center) * reach / distance;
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
        (waveTimer, coolDownTimer) = (GetTimer(Ids.STORM_WAVE_TIMER), GetTimer(Ids.STORM_COOLDOWN_TIMER));
        UpdateCurrentStorm();
    }

    protected override void OnActorCompUpdated(ActorCompUpdatedEventArgs e)
    {
        if (e.CompUpdated.Data is not StormComp told || currentWave is null) return;
        UpdateCurrentWave(told);
        // the last circle closes some time after it has stopped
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
        currentStorm = Node.GetBelow<Storm>(inactive: true);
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

    /// <summary>The next wave begins where the last has ended, whatever was missed of that one.</summary>
    void UpdateCurrentWave(StormComp data)
    {
        currentWave = GetWaveData(data);
        (currentRadius, currentCenter) = (currentWave.startingRadius, currentWave.startingCenter);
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
        else if (waveTimer is { IsOver: true } last && wave.number == totalWaves && coolDownTimer is null)
        {
            UpdateCurrentStormParameters(wave, last);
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

    /// <summary>One step of the storm: from which circle to which.</summary>
    public sealed record Wave(int number, double speed, int damage, double startingRadius, Vector2 startingCenter, Vector2 endingCenter)
    {
        public Wave(StormComp told) : this(told.WaveNumber, told.Speed, told.Damage, told.StartingRadius,
            new Vector2(told.StartingCenterX, told.StartingCenterY) / 1000, new Vector2(told.CenterX, told.CenterY) / 1000)
        {
        }

        /// <param name="totalTime">Milliseconds that it shrinks; less than one: there is no next circle.</param>
        public double GetStoppingRadius(int totalTime) => totalTime < 1 ? 0 : startingRadius - speed * totalTime / 1000;

        public (Vector2 Center, double Radius) CircleAt(int timeLeft, int totalTime)
        {
            float way = StormComp.WayAfter(1 - (float)timeLeft / totalTime);
            return (Vector2.Lerp(startingCenter, endingCenter, way), double.Lerp(startingRadius, GetStoppingRadius(totalTime), way));
        }
    }
}
