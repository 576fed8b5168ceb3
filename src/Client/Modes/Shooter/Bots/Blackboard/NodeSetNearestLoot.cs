using Client;
using PowerUpSlotSystem;

namespace Quorrels.AI;

/// <summary>Finds the nearest power-up or closed loot box within some distance. Skips loot that the bot has chosen recently.</summary>
public sealed class NodeSetNearestLoot : TreeTask
{
    const float kListInterval = 3, kRetryDelay = 15, kHumanReach = 5;
    /// <summary>Where the bot stands to open a box, relative to the box. The foot of the box is solid.</summary>
    static readonly Vector2 sBoxOffset = new(0, -0.7f);

    static Component[] sLoot = [];
    /// <summary>Time of the last search; null if the next one is due at once.</summary>
    static double? sListedAt;

    /// <summary>The loot that the bot has already chosen, each with the time from which the bot may choose it again.</summary>
    readonly Dictionary<Component, double> mTried = [];

    public SharedVariable<Vector2> point = new();
    public float within = 12;

    public static void Forget()
    {
        sLoot = [];
        sListedAt = null;
    }

    public override TreeStatus OnUpdate()
    {
        if (FindNearest() is not { } found) return TreeStatus.Failure;
        mTried[found] = Clock.Now + kRetryDelay;
        var offset = found is LootBoxZone ? sBoxOffset : Vector2.Zero;
        point.Value = found.Node.WorldPosition + offset;
        return TreeStatus.Success;
    }

    /// <summary>The nearest loot that the bot may choose now; null if there is none.</summary>
    Component? FindNearest()
    {
        Component? found = null;
        float nearest = within;
        // Despite its name, AISecondaryTarget is the human player whom the bot follows.
        var human = Node.GetAbove<PWInputController>()?.Bot.AISecondaryTarget;
        foreach (var loot in Loot())
        {
            if (!CanBeTaken(loot) || mTried.GetValueOrDefault(loot) > Clock.Now) continue;
            float distance = Vector2.Distance(Node.WorldPosition, loot.Node.WorldPosition);
            if (distance >= nearest || IsLeftTo(human, loot, distance)) continue;
            found = loot;
            nearest = distance;
        }
        return found;
    }

    static bool CanBeTaken(Component loot)
    {
        if (!loot.IsAlive() || !loot.Node.IsActive) return false;
        return loot is PickableItem { Pickable: true } or LootBoxZone { isOpened: false };
    }

    /// <summary>Whether the bot leaves the loot to the player whom it follows, since they are close to the loot, and closer than the bot.</summary>
    static bool IsLeftTo(PWInputController? human, Component loot, float distance)
    {
        if (!human.IsAlive() || !human.IsInPlay || human.Actor.IsDown()) return false;
        return Vector2.Distance(human.Node.WorldPosition, loot.Node.WorldPosition) < MathF.Min(distance, kHumanReach);
    }

    // All bots search the loot all the time, but new loot is rare. So the list is only renewed every few seconds.
    static Component[] Loot()
    {
        // The clock is behind the last search if the game has been started again in the same process.
        bool isListRecent = Clock.Now >= sListedAt && Clock.Now < sListedAt + kListInterval;
        if (isListRecent) return sLoot;
        sListedAt = Clock.Now;
        sLoot = [.. Scenes.FindAll<PickableItem>(includeInactive: true), .. Scenes.FindAll<LootBoxZone>()];
        return sLoot;
    }
}
