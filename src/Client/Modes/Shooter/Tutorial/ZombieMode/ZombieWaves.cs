using System.Collections;

namespace Client;

/// <summary>Sends toys in waves, each a little worse than the one before, and a heart now and then.</summary>
public sealed class ZombieWaves : Component
{
    const float kNearest = 9, kCrowds = 1.5f;

    [Field] MapView mMap = null!;
    [Field] Template mToy = null!;
    [Field] Template mPoints = null!;
    [Field] Template mHeart = null!;
    /// <summary>What each kind is worth, in the order of <see cref="ZombieTypes"/>.</summary>
    [Field] List<Label> mWorth = [];

    readonly List<Toy> mStanding = [];
    Routine? mWaves;

    static ZombieRules Rules => MatchRules.Of<ZombieRules>();
    static ZombieRules.Toy NumbersOf(ZombieTypes kind) => Rules.Kinds[$"{kind}"];
    static ZombieModeManager? Manager => ZombieModeManager.Instance;

    public int Wave { get; private set; }

    /// <summary>Bound to the first appearance of my hero.</summary>
    public void Begin()
    {
        for (int i = 0; i < mWorth.Count; i++) mWorth[i].Text = $"{NumbersOf((ZombieTypes)i).Points}";
        mWaves = Run(SendWaves());
    }

    /// <summary>Bound to the end of the run.</summary>
    public void End()
    {
        Stop(mWaves);
        foreach (var toy in mStanding) toy.Hold(true);
    }

    /// <summary>Where they stand close together only he has a bar at whom I point; a finger points at the nearest.</summary>
    protected override void OnFrame()
    {
        if (mStanding.Count == 0) return;
        var aim = PlayedBy.Touch || Camera.Main is not { } camera ? Manager?.Controller?.Node.WorldPosition ?? default : camera.ToWorld(Pointer.Main.Position);
        var aimedAt = mStanding.MinBy(toy => Vector2.DistanceSquared(toy.Middle, aim));
        foreach (var toy in mStanding)
            toy.HasBar = toy == aimedAt || !mStanding.Exists(other => other != toy && Vector2.Distance(other.Middle, toy.Middle) < kCrowds);
    }

    IEnumerator SendWaves()
    {
        // he still reads what he has to do
        yield return HasRead();
        if (Manager is { ToBeat: 0 })
        {
            PWConsoleMessageScript.Instance?.InitConsoleMessage(ScriptLocalization.Get("ONE_LIFE"), 0, 2.4f);
            yield return Wait.Seconds(1);
            yield return HasRead();
        }
        while (true)
        {
            Wave++;
            PWConsoleMessageScript.Instance?.InitConsoleMessage(ScriptLocalization.Format("WAVE {0}", Wave), 0, 1.6f);
            QZ_MiniTasks.QZ_SoundManager.Instance.PlayAudioClip("Wave_Next");
            var (kinds, every, health) = Plan();
            foreach (var kind in kinds)
            {
                yield return Wait.Until(() => mStanding.Count < Rules.MostAtOnce);
                Send(kind, health);
                yield return Wait.Seconds(every);
            }
            yield return Wait.Until(() => mStanding.Count == 0);
            if (Wave % Rules.Heart.EveryWaves == 0) mHeart.Make(Node).WorldPosition = Vector2.Zero;
            yield return Wait.Seconds(Rules.Pause);
        }
    }

    static object HasRead() => Wait.Until(() => PWConsoleMessageScript.Instance is not { IsTalking: true });

    /// <summary>Who comes in this wave; beyond the last one that is written down it only gets worse.</summary>
    (List<ZombieTypes> Kinds, float Every, float Health) Plan()
    {
        int beyond = Math.Max(0, Wave - Rules.Waves.Length);
        var (wave, after) = (Rules.Waves[Wave - beyond - 1], Rules.After);
        float times = MathF.Pow(after.CountTimes, beyond);
        bool hasBoss = beyond == 0 || Wave % after.BossEvery == 0;
        var kinds = new List<ZombieTypes>();
        foreach (var (kind, few) in wave.Kinds)
        {
            var type = Enum.Parse<ZombieTypes>(kind);
            if (type != ZombieTypes.MaxZombie || hasBoss) kinds.AddRange(Enumerable.Repeat(type, (int)MathF.Round(few * times)));
        }
        App.Random.Shuffle(System.Runtime.InteropServices.CollectionsMarshal.AsSpan(kinds));
        return (kinds, wave.Every, MathF.Pow(after.HealthTimes, beyond));
    }

    void Send(ZombieTypes kind, float healthTimes)
    {
        var numbers = NumbersOf(kind);
        var toy = mToy.Make(Node).Get<Toy>()!;
        toy.Node.WorldPosition = FreePlace();
        toy.Become(kind);
        int health = (int)(numbers.Health * healthTimes);
        (toy.Health.Initial, toy.Health.Maximum) = (health, health);
        (toy.Mind.Pace, toy.Mind.Sight) = (numbers.Speed, float.MaxValue);
        toy.Appear();
        toy.Hold(false);
        toy.Health.Died += () => OnDown(toy, numbers.Points);
        toy.Node.Get<DestroyOnDeath>()!.OnDeathSequenceReset += () => toy.Node.Destroy();
        mStanding.Add(toy);
    }

    void OnDown(Toy toy, int points)
    {
        if (!mStanding.Remove(toy)) return;
        Manager?.UpdateScoreBy(points);
        var popup = mPoints.Make();
        popup.WorldPosition = toy.Node.WorldPosition + new Vector2(0, 1.6f);
        popup.Get<ZombieScorePopup>()!.numberToShow = points;
        popup.Active = true;
        popup.Destroy(1.5f);
    }

    /// <summary>One of the places that my hero does not stand beside.</summary>
    Vector2 FreePlace()
    {
        var places = (mMap.Layout?.Zombies ?? []).Select(place => place.At).ToList();
        var me = Manager?.Controller?.Node.WorldPosition ?? Vector2.Zero;
        var far = places.Where(place => Vector2.Distance(place, me) > kNearest).ToList();
        return far.Count > 0 ? far[App.Random.Next(far.Count)] : places.MaxBy(place => Vector2.Distance(place, me));
    }
}
