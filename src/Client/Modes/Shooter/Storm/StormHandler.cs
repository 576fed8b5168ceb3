using Protocol.Rooms;
using Acs = Protocol.Rooms.Acs;

namespace Client;

/// <summary>Lets the storm close in exactly as the room reckons it.</summary>
public sealed class StormHandler : ActorCompListener
{
    [Field] Storm currentStorm = null!;

    bool isStormStarted;

    public static StormHandler? Instance { get; private set; }

    public Wave? CurrentWave { get; private set; }
    public Acs.Timer? WaveTimer => GetTimer(Ids.STORM_WAVE_TIMER);
    public Acs.Timer? CoolDownTimer => GetTimer(Ids.STORM_COOLDOWN_TIMER);
    public double currentRadius { get; private set; }
    public Vector2 currentCenter { get; private set; }
    public event Action<int>? OnStormStarted;
    public event Action? OnStormStopped;

    static State? Room => GameManager.GetInstance().GameData.State;

    public static StormComp? GetStormData() => Room.Game().FindOne<StormComp>(Types.STORM);
    public StormComp? GetStormDataForAi() => GetStormData();
    public float GetStormCurrentRadiusForAI() => (float)currentRadius;
    public Vector2 EndingCenter() => CurrentWave?.endingCenter ?? currentCenter;
    public double GetEndingRadius() => CurrentWave is { } wave && WaveTimer is { } timer ? wave.GetStoppingRadius(timer.TimeFull) : mNextRadius;
    public Acs.Timer? GetTimer(string id) => Room.Game().GetTimer(id);

    double mNextRadius;

    protected override void OnCreated() => Instance = this;

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    protected override void OnFirstFrame() => UpdateCurrentWave(GetStormData());

    protected override void OnActorCompAdded(ActorCompAddedEventArgs e)
    {
        if (e.CompAdded.Data is StormComp told) UpdateCurrentWave(told);
    }

    protected override void OnActorCompUpdated(ActorCompUpdatedEventArgs e)
    {
        if (e.CompUpdated.Data is StormComp told) UpdateCurrentWave(told);
    }

    protected override void OnFrame()
    {
        if (CurrentWave is not { } wave) return;
        var timer = WaveTimer;
        bool shrinks = timer is { TimeFull: > 0, TimeLeft: > 0 } && CoolDownTimer is not { TimeLeft: > 0 };
        float share = shrinks ? 1 - Math.Clamp((float)timer!.TimeLeft / timer.TimeFull, 0, 1) : 0;
        float smooth = share * share * (3 - 2 * share);
        double end = shrinks ? wave.GetStoppingRadius(timer!.TimeFull) : wave.startingRadius;
        currentRadius = wave.startingRadius + (end - wave.startingRadius) * smooth;
        currentCenter = Vector2.Lerp(wave.startingCenter, wave.endingCenter, smooth);
        if (shrinks) mNextRadius = end;
        if (shrinks != isStormStarted) Announce(shrinks, wave);
        currentStorm.Show(currentCenter, (float)currentRadius, wave.endingCenter, (float)mNextRadius);
    }

    void UpdateCurrentWave(StormComp? told)
    {
        if (told is null) return;
        CurrentWave = new Wave(told);
        // until it moves nobody says how long it will: the waves shrink by about a third
        mNextRadius = told.StartingRadius * 0.62;
        currentStorm.Node.Active = true;
    }

    void Announce(bool shrinks, Wave wave)
    {
        isStormStarted = shrinks;
        if (!shrinks)
        {
            OnStormStopped?.Invoke();
            return;
        }
        OnStormStarted?.Invoke(wave.number);
    }
}
