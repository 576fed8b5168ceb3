using Client;
using Engine;

namespace Quorrels;

/// <summary>What may lie on what.</summary>
static class Covering
{
    /// <summary>Whoever made the upper one has said that it may lie on others, to which the lower one belongs.</summary>
    internal static bool IsMeant(Node above, Node below, bool isMe = false)
    {
        for (var node = above; node != null; node = node.Parent)
            if (node.Get<MayCover>() is { IsLive: true } reason && (reason.Me || !isMe) && !Elements.IsAtOrBelow(below, node)) return !IsPageUnder(node, below);
        return false;
    }

    /// <summary>What a match opens by itself may lie on the match, not on a page that the player has open.</summary>
    static bool IsPageUnder(Node above, Node below) => above.Get<PopUp>() is { } banner && below.GetAbove<PopUp>() is { } page && page != banner
        && page.id != ScreenId.HomeScreenId;
}
