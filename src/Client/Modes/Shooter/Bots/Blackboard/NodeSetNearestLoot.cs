using Client;
using PowerUpSlotSystem;

namespace Quorrels.AI;

/// <summary>Finds the nearest gift or closed box that he has not gone for lately.</summary>
public sealed class NodeSetNearestLoot : TreeTask
{
    const float kListsAgain = 3, kSulks = 15, kAtHisFeet = 5;
    /// <summary>The foot of a box is solid: he stands before it.</summary>
    static readonly Vector2 sBeforeBox = new(0, -0.7f);

    static Component[] sLoot = [];
    static double sListed = double.MaxValue;

    readonly Dictionary<Component, double> mTried = [];

    public SharedVariable<Vector2> point = new();
    public float within = 12;

    public static void Forget() => (sLoot, sListed) = ([], double.MaxValue);

    public override TreeStatus OnUpdate()
    {
        (Component? found, float nearest) = (null, within);
        var human = Node.GetAbove<PWInputController>()?.Bot.AISecondaryTarget;
        foreach (var loot in Loot())
            if (loot.IsAlive() && loot.Node.IsActive && loot is PickableItem { Pickable: true } or LootBoxZone { isOpened: false }
                && mTried.GetValueOrDefault(loot) <= Clock.Now
                && Vector2.Distance(Node.WorldPosition, loot.Node.WorldPosition) is var distance && distance < nearest
                && !IsLeftTo(human, loot, distance)) (found, nearest) = (loot, distance);
        if (found is null) return TreeStatus.Failure;
        mTried[found] = Clock.Now + kSulks;
        point.Value = found.Node.WorldPosition + (found is LootBoxZone ? sBeforeBox : Vector2.Zero);
        return TreeStatus.Success;
    }

    /// <summary>What lies at the feet of the human of his squad is not snatched away from him.</summary>
    static bool IsLeftTo(PWInputController? human, Component loot, float distance) => human.IsAlive() && human.IsInPlay && !human.Actor.IsDown()
        && Vector2.Distance(human.Node.WorldPosition, loot.Node.WorldPosition) < MathF.Min(distance, kAtHisFeet);

    // New ones seldom appear, and all bots look all the time.
    static Component[] Loot()
    {
        if (Clock.Now >= sListed && Clock.Now < sListed + kListsAgain) return sLoot;
        sListed = Clock.Now;
        return sLoot = [.. Scenes.FindAll<PickableItem>(inactive: true), .. Scenes.FindAll<LootBoxZone>()];
    }
}
