namespace Quorrels.ZombieMode;

/// <summary>Spreads a wave round its prey, so that toys come from all sides and not in one line.</summary>
public sealed class ZombieFormationGroup : Component
{
    const float kThinks = 0.4f, kLetGo = 1.3f, kGap = 4;

    /// <summary>How far from the prey they gather before they charge.</summary>
    [Field] float mRing = 3;

    readonly List<ZombieBase> mMembers = [];
    float mNextThought;

    public Node? Prey { get; set; }

    public void AddAgentToGroup(ZombieBase agent) => mMembers.Add(agent);

    public void RemoveAgentFromGroup(ZombieBase agent) => mMembers.Remove(agent);

    /// <summary>The place on the ring for one who comes from that side: the first straight ahead, the others right and left of him by turns.</summary>
    public static Vector2 SlotOf(int index, Vector2 side, float ring, float apart)
    {
        const int kAbreast = 5;
        int place = index % kAbreast;
        float angle = MathF.Atan2(side.Y, side.X) + (place + 1) / 2 * (place % 2 == 0 ? -1 : 1) * apart / ring;
        return ring * new Vector2(MathF.Cos(angle), MathF.Sin(angle));
    }

    protected override void OnFrame()
    {
        if (Clock.Now < mNextThought || !Prey.IsAlive()) return;
        mNextThought = Clock.Now + kThinks;
        var middle = Prey.WorldPosition;
        for (int i = 0; i < mMembers.Count; i++)
        {
            var side = mMembers[i].Node.WorldPosition - middle;
            if (side.Length() < mRing * kLetGo) mMembers[i].OnTaskEnd();
            else mMembers[i].SetTargetDestination(middle + SlotOf(i, side, mRing, kGap * mMembers[i].GetRadius()));
        }
    }
}
