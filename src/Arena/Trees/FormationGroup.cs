using System.Numerics;
using Engine;

namespace Arena;

/// <summary>
/// Attacks a target in a pack: the leader runs straight towards it, the others beside the leader. From nearby all charge and surround the target.
/// </summary>
/// <remarks>Every member runs this task. Derived classes create the agents.</remarks>
public abstract class FormationGroup : TreeTask
{
    const float kSteerInterval = 0.3f, kLagDistance = 2;
    /// <summary>Distances from the target at which members charge and at which they return to the formation, as multiples of <see cref="ring"/>.</summary>
    const float kChargeDistance = 2, kReturnDistance = 3;
    /// <summary>Distance between two neighbours in the formation, as a multiple of their radius.</summary>
    const float kFormationGap = 4;
    /// <summary>Distance between two neighbours in the crowd round the target, and between its rings, as multiples of their radius.</summary>
    const float kCrowdGap = 3.2f, kCrowdRingGap = 3.6f;
    /// <summary>Radius of the innermost ring of the crowd, as a share of the distance at which members stop.</summary>
    const float kInnermostRing = 0.9f;
    /// <summary>Half the width and the full height, in units, of the area behind the target in which members are hidden by it.</summary>
    const float kTargetHalfWidth = 0.75f, kTargetHeight = 2;
    /// <summary>Distance in units up to which a member in front of the target still counts as inside it.</summary>
    const float kTargetDepth = 0.6f;

    static readonly List<FormationGroup> sPacks = [];

    /// <summary>Node of the leader; null if this member leads.</summary>
    public SharedVariable<Node?> leader = new();
    public SharedVariable<Node?> target = new();
    public SharedVariable<float> speed = new();
    /// <summary>Radius of a ring round the target. The members run towards places on it until they charge.</summary>
    public float ring = 3;
    /// <summary>Factor for the speed of members that lag behind.</summary>
    public float hurry = 1.15f;

    /// <summary>All members, the leader first. Only the leader's task keeps this list.</summary>
    protected readonly List<FormationAgent> agents = [];
    protected FormationAgent formationAgent = null!;
    protected FormationAgent? leaderAgent;
    protected BehaviorTree? leaderTree;

    readonly List<BehaviorTree> mMembers = [];

    /// <summary>Task of the leader, which keeps the lists of members: this task itself, if the member leads.</summary>
    FormationGroup? mPack;
    double mNextSteering;
    bool mIsCharging;

    /// <summary>The tasks of all current leaders.</summary>
    public static IReadOnlyList<FormationGroup> Packs => sPacks;
    public int Size => mMembers.Count;

    /// <summary>
    /// Place of a member on the ring, relative to the target. The first one comes straight from the given side, the others alternate between its left
    /// and right.
    /// </summary>
    public static Vector2 SlotOf(int index, Vector2 side, float ring, float apart)
    {
        int placesAside = (index + 1) / 2;
        if (index % 2 == 0) placesAside = -placesAside;
        float angle = MathF.Atan2(side.Y, side.X) + placesAside * apart / ring;
        return ring * new Vector2(MathF.Cos(angle), MathF.Sin(angle));
    }

    public override void OnStart()
    {
        leaderAgent = null;
        mNextSteering = 0;
        mIsCharging = false;
        bool isLeader = leader.Value is null;
        if (isLeader)
        {
            mPack = this;
            leaderTree = null;
            sPacks.Add(this);
        }
        else
        {
            // Null if the leader is already gone. Then the next update fails.
            mPack = sPacks.Find(pack => pack.Node == leader.Value);
            leaderTree = mPack?.Tree;
        }
        mPack?.AddAgentToGroup(Tree, index: mPack.Size);
        if (target.Value.IsAlive()) Send(target.Value.WorldPosition);
    }

    /// <summary>Steers the member. Fails when the target or the leader is gone.</summary>
    public override TreeStatus OnUpdate()
    {
        int index = mPack?.mMembers.IndexOf(Tree) ?? -1;
        if (index < 0 || !target.Value.IsAlive()) return TreeStatus.Failure;
        if (Clock.Now < mNextSteering) return TreeStatus.Running;
        mNextSteering = Clock.Now + kSteerInterval;
        Steer(index, target.Value.WorldPosition);
        return TreeStatus.Running;
    }

    public override void OnEnd()
    {
        bool wasLeader = sPacks.Remove(this);
        if (wasLeader)
        {
            mMembers.Clear();
            agents.Clear();
        }
        else
        {
            mPack?.RemoveMember(Tree);
        }
        formationAgent.End();
    }

    void RemoveMember(BehaviorTree member)
    {
        int index = mMembers.IndexOf(member);
        // If the leader has ended first, the lists are already empty.
        if (index < 0) return;
        mMembers.RemoveAt(index);
        agents.RemoveAt(index);
    }

    protected virtual void AddAgentToGroup(BehaviorTree agent, int index) => mMembers.Insert(index, agent);

    void Steer(int index, Vector2 prey)
    {
        var me = formationAgent;
        var way = prey - me.Place;
        float distance = way.Length();
        if (distance <= me.StoppingDistance && !IsHidden(-way))
        {
            me.Stop();
            me.RotateTowards(float.RadiansToDegrees(MathF.Atan2(way.Y, way.X)));
            return;
        }
        // A member that can't get on, for example because its place is in a wall, charges from farther away. One that already charges doesn't turn back
        // at once.
        bool getsNoFarther = !me.PathPending && (!me.HasPath || me.RemainingDistance <= me.Radius);
        float chargeDistance = mIsCharging || getsNoFarther ? kReturnDistance : kChargeDistance;
        mIsCharging = distance < ring * chargeDistance;
        // The leader has no leaderAgent, and so never lags behind.
        bool lagsBehind = me.RemainingDistance > leaderAgent?.RemainingDistance + kLagDistance;
        me.Speed = lagsBehind ? speed.Value * hurry : speed.Value;
        me.AutoBraking = false;
        if (mIsCharging)
        {
            Send(PlaceInCrowd(me, prey));
            return;
        }
        var packLeader = mPack!.agents[0];
        Send(prey + SlotOf(index, side: packLeader.Place - prey, ring, apart: kFormationGap * packLeader.Radius));
    }

    /// <summary>Whether a member is hidden behind or in the target. It must move on, since nobody could see and fight it there.</summary>
    static bool IsHidden(Vector2 fromTarget) => fromTarget.Y is > -kTargetDepth and < kTargetHeight && Math.Abs(fromTarget.X) < kTargetHalfWidth;

    /// <summary>
    /// Place of a member that charges. The crowd fills ring after ring round the target. The nearest members choose first, each on the side from which
    /// it comes. If all ran straight to the target, they would end up in one heap.
    /// </summary>
    Vector2 PlaceInCrowd(FormationAgent me, Vector2 prey)
    {
        // The positions of all members with this target, including this one's.
        var crowd = sPacks.Where(pack => pack.target.Value == target.Value).SelectMany(pack => pack.agents)
            .Select(member => member.Place).OrderBy(position => Vector2.DistanceSquared(position, prey));
        float radius = me.StoppingDistance * kInnermostRing;
        var free = PlacesOnRing(radius);
        foreach (var position in crowd)
        {
            if (free.Count == 0)
            {
                radius += kCrowdRingGap * me.Radius;
                free = PlacesOnRing(radius);
            }
            var nearest = free.MinBy(place => Vector2.DistanceSquared(prey + place, position));
            if (position == me.Place) return prey + nearest;
            free.Remove(nearest);
        }
        // The member isn't in the crowd, since the leader of its pack has another target.
        return prey;

        // Small rings are half circles, since the target would hide members behind it. They have a place at both ends.
        List<Vector2> PlacesOnRing(float around)
        {
            bool isHalf = around < kTargetHeight;
            float arc = isHalf ? MathF.PI : MathF.Tau;
            int gaps = Math.Max(1, (int)MathF.Round(arc * around / (kCrowdGap * me.Radius)));
            int count = isHalf ? gaps + 1 : gaps;
            var places = new List<Vector2>();
            for (int i = 0; i < count; i++)
            {
                // Begins on the left and passes in front of the target.
                float angle = MathF.PI + arc * i / gaps;
                var (sin, cos) = MathF.SinCos(angle);
                places.Add(around * new Vector2(cos, sin));
            }
            return places;
        }
    }

    void Send(Vector2 place)
    {
        formationAgent.Resume();
        formationAgent.SetDestination(place);
    }
}
