using System.Collections;

namespace Client;

/// <summary>Sends toys in waves that get harder and harder, and places a heart after some of the waves.</summary>
public sealed class ZombieWaves : Component
{
    const float kMinSpawnDistance = 9, kCrowdDistance = 1.5f;

    [Field] MapView mMap = null!;
    [Field] Template mToy = null!;
    [Field] Template mPoints = null!;
    [Field] Template mHeart = null!;
    /// <summary>Shows the points for each kind of toy, in the order of <see cref="ZombieTypes"/>.</summary>
    [Field] List<Label> mWorth = [];

    readonly List<Toy> mActiveToys = [];
    Routine? mWaves;

    static ZombieRules Rules => MatchRules.Of<ZombieRules>();
    static ZombieRules.Toy NumbersOf(ZombieTypes kind) => Rules.Kinds[$"{kind}"];
    static ZombieModeManager? Manager => ZombieModeManager.Instance;

    public int Wave { get; private set; }

    /// <summary>Starts the waves. Called when the player appears for the first time.</summary>
    public void Begin()
    {
        for (int i = 0; i < mWorth.Count; i++) mWorth[i].Text = $"{NumbersOf((ZombieTypes)i).Points}";
        mWaves = Run(SendWaves());
    }

    /// <summary>Stops the waves and all toys. Called at the end of the run.</summary>
    public void End()
    {
        Stop(mWaves);
        foreach (var toy in mActiveToys) toy.SetStopped(true);
    }

    /// <summary>
    /// Shows the health bars of toys that stand alone, and of the toy at which the player aims. With touch controls, the nearest toy counts as aimed at.
    /// </summary>
    protected override void OnFrame()
    {
        if (mActiveToys.Count == 0) return;
        var hero = Manager?.Controller?.Node.WorldPosition ?? default;
        var aim = hero;
        if (!PlayedBy.Touch && Camera.Main is { } camera) aim = camera.ToWorld(Pointer.Main.Position);
        var aimedAt = mActiveToys.MinBy(toy => Vector2.DistanceSquared(toy.Middle, aim));
        foreach (var toy in mActiveToys) toy.HasBar = toy == aimedAt || !IsInCrowd(toy);
    }

    bool IsInCrowd(Toy toy) => mActiveToys.Exists(other => other != toy && Vector2.Distance(other.Middle, toy.Middle) < kCrowdDistance);

    IEnumerator SendWaves()
    {
        // The player is still reading the task.
        yield return WaitUntilRead();
        bool isNewPlayer = Manager is { PreviousBest: 0 };
        if (isNewPlayer)
        {
            PWConsoleMessageScript.Instance?.InitConsoleMessage(ScriptLocalization.Get("ONE_LIFE"), showDelay: 0, hideDelay: 2.4f);
            // The message needs a moment to appear.
            yield return Wait.Seconds(1);
            yield return WaitUntilRead();
        }
        while (true)
        {
            Wave++;
            PWConsoleMessageScript.Instance?.InitConsoleMessage(ScriptLocalization.Format("WAVE {0}", Wave), showDelay: 0, hideDelay: 1.6f);
            QZ_MiniTasks.QZ_SoundManager.Instance.PlayAudioClip("Wave_Next");
            var (kinds, interval, healthFactor) = Plan();
            foreach (var kind in kinds)
            {
                yield return Wait.Until(() => mActiveToys.Count < Rules.MostAtOnce);
                Send(kind, healthFactor);
                yield return Wait.Seconds(interval);
            }
            yield return Wait.Until(() => mActiveToys.Count == 0);
            if (Wave % Rules.Heart.EveryWaves == 0) mHeart.Make(Node).WorldPosition = Vector2.Zero;
            yield return Wait.Seconds(Rules.Pause);
        }
    }

    static object WaitUntilRead() => Wait.Until(() => PWConsoleMessageScript.Instance is not { IsShowingMessage: true });

    /// <summary>Chooses the toys of the current wave. After the last wave in the rules, the toys become more numerous and stronger.</summary>
    (List<ZombieTypes> Kinds, float Interval, float HealthFactor) Plan()
    {
        int extraWaves = Math.Max(0, Wave - Rules.Waves.Length);
        var wave = Rules.Waves[Math.Min(Wave, Rules.Waves.Length) - 1];
        var after = Rules.After;
        float countFactor = MathF.Pow(after.CountTimes, extraWaves);
        bool mayHaveBoss = extraWaves == 0 || Wave % after.BossEvery == 0;
        var kinds = new List<ZombieTypes>();
        foreach (var (kind, count) in wave.Kinds)
        {
            var type = Enum.Parse<ZombieTypes>(kind);
            bool isBoss = type == ZombieTypes.MaxZombie;
            if (isBoss && !mayHaveBoss) continue;
            kinds.AddRange(Enumerable.Repeat(type, (int)MathF.Round(count * countFactor)));
        }
        App.Random.Shuffle(System.Runtime.InteropServices.CollectionsMarshal.AsSpan(kinds));
        return (kinds, wave.Every, MathF.Pow(after.HealthTimes, extraWaves));
    }

    void Send(ZombieTypes kind, float healthFactor)
    {
        var numbers = NumbersOf(kind);
        var toy = mToy.Make(Node).Get<Toy>()!;
        toy.Node.WorldPosition = FreePlace();
        toy.Become(kind);
        int health = (int)(numbers.Health * healthFactor);
        toy.Health.Initial = health;
        toy.Health.Maximum = health;
        toy.Mind.Pace = numbers.Speed;
        toy.Mind.Sight = float.MaxValue;
        toy.Appear();
        toy.SetStopped(false);
        toy.Health.Died += () => OnDown(toy, numbers.Points);
        toy.Node.Get<DestroyOnDeath>()!.OnDeathSequenceReset += () => toy.Node.Destroy();
        mActiveToys.Add(toy);
    }

    void OnDown(Toy toy, int points)
    {
        if (!mActiveToys.Remove(toy)) return;
        Manager?.UpdateScoreBy(points);
        var popup = mPoints.Make();
        popup.WorldPosition = toy.Node.WorldPosition + new Vector2(0, 1.6f);
        // The popup reads the number when it becomes active.
        popup.Get<ZombieScorePopup>()!.numberToShow = points;
        popup.Active = true;
        popup.Destroy(after: 1.5f);
    }

    /// <summary>A random spawn point that isn't near the player. If all are near, the farthest one.</summary>
    Vector2 FreePlace()
    {
        var places = (mMap.Layout?.Zombies ?? []).Select(place => place.At).ToList();
        var me = Manager?.Controller?.Node.WorldPosition ?? Vector2.Zero;
        var far = places.Where(place => Vector2.Distance(place, me) > kMinSpawnDistance).ToList();
        return far.Count > 0 ? far[App.Random.Next(far.Count)] : places.MaxBy(place => Vector2.Distance(place, me));
    }
}
