using System.Numerics;
using Engine;

namespace Arena;

/// <summary>
/// Hunts in a pack: the leader comes straight at the target, the others fan out beside him, and all charge from close by until they stand round it.
/// </summary>
/// <remarks>Every member runs this task. What derives from it makes the agents.</remarks>
public abstract class FormationGroup : TreeTask
{
    const float kThinks = 0.3f, kLags = 2;
    /// <summary>In rings: so near they charge, so far they fall in again.</summary>
    const float kCharges = 2, kFallsIn = 3;
    /// <summary>Between two neighbours, in their radii.</summary>
    const float kGap = 4;
    /// <summary>Likewise in the crowd round the target, and between its rings.</summary>
    const float kElbows = 3.2f, kRows = 3.6f;
    /// <summary>Half as broad and as tall as the target: so much lies hidden behind it.</summary>
    const float kBroad = 0.75f, kTall = 2;

    static readonly List<FormationGroup> sPacks = [];

    /// <summary>None: he leads.</summary>
    public SharedVariable<Node?> leader = new();
    public SharedVariable<Node?> target = new();
    public SharedVariable<float> speed = new();
    /// <summary>How far from the target they gather.</summary>
    public float ring = 3;
    /// <summary>So many times as fast runs who lags behind.</summary>
    public float hurry = 1.15f;

    /// <summary>Kept by the leader, who is the first.</summary>
    protected readonly List<FormationAgent> agents = [];
    protected FormationAgent formationAgent = null!;
    protected FormationAgent? leaderAgent;
    protected BehaviorTree? leaderTree;

    readonly List<BehaviorTree> mMembers = [];
    FormationGroup? mPack;
    double mNextThought;
    bool mCharges;

    /// <summary>The tasks of all who lead just now.</summary>
    public static IReadOnlyList<FormationGroup> Packs => sPacks;
    public int Size => mMembers.Count;

    /// <summary>The place on the ring for a pack that comes from that side: the first straight ahead, the others left and right of him by turns.</summary>
    public static Vector2 SlotOf(int index, Vector2 side, float ring, float apart)
    {
        float angle = MathF.Atan2(side.Y, side.X) + (index + 1) / 2 * (index % 2 == 0 ? -1 : 1) * apart / ring;
        return ring * new Vector2(MathF.Cos(angle), MathF.Sin(angle));
    }

    public override void OnStart()
    {
        mPack = leader.Value is null ? this : sPacks.Find(pack => pack.Node == leader.Value);
        (leaderTree, leaderAgent, mNextThought, mCharges) = (mPack == this ? null : mPack?.Tree, null, 0, false);
        if (mPack == this) sPacks.Add(this);
        mPack?.AddAgentToGroup(Tree, mPack.Size);
        if (target.Value.IsAlive()) Send(target.Value.WorldPosition);
    }

    /// <summary>It fails when the target or the leader is gone.</summary>
    public override TreeStatus OnUpdate()
    {
        int index = mPack?.mMembers.IndexOf(Tree) ?? -1;
        if (index < 0 || !target.Value.IsAlive()) return TreeStatus.Failure;
        if (Clock.Now < mNextThought) return TreeStatus.Running;
        mNextThought = Clock.Now + kThinks;
        Steer(index, target.Value.WorldPosition);
        return TreeStatus.Running;
    }

    public override void OnEnd()
    {
        if (sPacks.Remove(this))
        {
            mMembers.Clear();
            agents.Clear();
        }
        else if (mPack?.mMembers.IndexOf(Tree) is int index and >= 0)
        {
            mPack.mMembers.RemoveAt(index);
            mPack.agents.RemoveAt(index);
        }
        formationAgent.End();
    }

    protected virtual void AddAgentToGroup(BehaviorTree agent, int index) => mMembers.Insert(index, agent);

    void Steer(int index, Vector2 prey)
    {
        var (me, way) = (formationAgent, prey - formationAgent.Place);
        float distance = way.Length();
        if (distance <= me.StoppingDistance && !IsHidden(-way))
        {
            me.Stop();
            me.RotateTowards(float.RadiansToDegrees(MathF.Atan2(way.Y, way.X)));
            return;
        }
        // his place may lie in a wall
        bool getsNoFarther = !me.PathPending && (!me.HasPath || me.RemainingDistance <= me.Radius);
        mCharges = distance < ring * (mCharges || getsNoFarther ? kFallsIn : kCharges);
        me.Speed = speed.Value * (me.RemainingDistance > leaderAgent?.RemainingDistance + kLags ? hurry : 1);
        me.AutoBraking = false;
        var first = mPack!.agents[0];
        Send(mCharges ? BerthOf(me, prey) : prey + SlotOf(index, first.Place - prey, ring, kGap * first.Radius));
    }

    /// <summary>Who stands right behind the target, or in it, can't be seen, and nobody can fight him there: he steps to its side.</summary>
    static bool IsHidden(Vector2 fromTarget) => fromTarget.Y is > -0.6f and < kTall && Math.Abs(fromTarget.X) < kBroad;

    /// <summary>
    /// Where he stands when all have charged: ring by ring round the target, the nearest first, each on the side from which he comes.
    /// Straight at it they would melt into one heap.
    /// </summary>
    Vector2 BerthOf(FormationAgent me, Vector2 prey)
    {
        var crowd = sPacks.Where(pack => pack.target.Value == target.Value).SelectMany(pack => pack.agents)
            .OrderBy(one => Vector2.DistanceSquared(one.Place, prey));
        float radius = me.StoppingDistance * 0.9f;
        var free = Berths(radius);
        foreach (var one in crowd)
        {
            if (free.Count == 0) free = Berths(radius += kRows * me.Radius);
            var berth = free.MinBy(place => Vector2.DistanceSquared(prey + place, one.Place));
            if (one.Place == me.Place) return prey + berth;
            free.Remove(berth);
        }
        return prey;

        // The first row leaves out what is behind the target.
        List<Vector2> Berths(float around)
        {
            float arc = around < kTall ? MathF.PI : MathF.Tau;
            int gaps = Math.Max(1, (int)MathF.Round(arc * around / (kElbows * me.Radius)));
            int count = around < kTall ? gaps + 1 : gaps;
            return [.. Enumerable.Range(0, count).Select(place => MathF.SinCos(MathF.PI + arc * place / gaps))
                .Select(at => around * new Vector2(at.Cos, at.Sin))];
        }
    }

    void Send(Vector2 place)
    {
        formationAgent.Resume();
        formationAgent.SetDestination(place);
    }
}
