using Client;
using Engine;

namespace Quorrels;

/// <summary>Decides which nodes may cover others.</summary>
static class Covering
{
    /// <summary>
    /// Whether the upper node may cover the lower one. The upper node or one of its parents needs a <see cref="MayCover"/> for that. Even with one, a screen
    /// may cover no other screen except the home screen.
    /// </summary>
    /// <param name="isMe">True if the lower node is the local player's figure, which not every <see cref="MayCover"/> allows to be covered.</param>
    internal static bool IsMeant(Node above, Node below, bool isMe = false)
    {
        for (var node = above; node != null; node = node.Parent)
        {
            if (node.Get<MayCover>() is not { IsLive: true } reason) continue;
            // The MayCover of a parent that both nodes share doesn't let one of them cover the other.
            if (Elements.IsAtOrBelow(below, node)) continue;
            // This MayCover doesn't allow the local player's figure to be covered, but that of a parent may.
            if (isMe && !reason.Me) continue;
            return !HidesScreen(node, below);
        }
        return false;
    }

    /// <summary>
    /// Whether the upper node is a screen and covers another one that isn't the home screen. Screens that a match opens by itself may cover the
    /// match, but not a screen that the player has opened.
    /// </summary>
    static bool HidesScreen(Node above, Node below)
    {
        bool isScreen = above.Get<PopUp>() is not null;
        return isScreen && below.GetAbove<PopUp>() is { } covered && covered.id != ScreenId.HomeScreenId;
    }
}
