using Arena;
using Client;
using Engine;
using Protocol.Rooms;

namespace Quorrels;

/// <summary>Finds the figures of the players on the screen.</summary>
static class PlayerFigures
{
    /// <summary>The local player's figure; null if there is none.</summary>
    internal static Node? Me
    {
        get
        {
            var game = GameManager.GetInstance();
            Component? me = game.GetMyClassicFigure() ?? game.GetMyPlayerController() ?? game.GetMyDPGPlayerController();
            // Cast.Players holds only the local player's character.
            return (me ?? Cast.Players.FirstOrDefault())?.Node;
        }
    }

    /// <summary>True if the camera should show the local player's figure, but doesn't.</summary>
    internal static bool IsMeOutOfView => MustBeInView && Me is { IsActive: true } me && Camera.Main is { } camera && !camera.View.Contains(me.WorldPosition);

    /// <summary>True while the camera has to show the local player's figure: the player is in play, and no screen is in front of the match.</summary>
    static bool MustBeInView
    {
        get
        {
            var data = GameManager.GetInstance().GameData;
            if (MatchFamilies.Current is not { IsInMatch: true } family || UIManager.Instance.GetTopScreen() is not null) return false;
            bool isClassicRoom = data.Game is not null;
            // In modes without walking, the scene may be larger than the view, and the player's figure outside it.
            if (isClassicRoom) return family.AllowsWalking && data.GetMyPlayer() is { IsAlive: true, IsSpectator: false };
            var me = data.State.MyPlayer();
            return data.State.IsMyPlayerPlaying() && !me.IsEleminated() && me.GetPlayerStats() is not { isKilled: true };
        }
    }

    internal static bool IsLobbyName(Graphic graphic) => graphic is Label && graphic.Node.GetAbove<AcsLobbyPlayerController>() != null;

    /// <summary>The figure that the node is a part of, for example as its name, shadow or face; null if there is none.</summary>
    internal static Node? Of(Node part)
    {
        for (var node = part; node != null; node = node.Parent)
            if (node.ComponentList.Exists(component => component is ClassicFigure or ISteeredFigure or AcsLobbyPlayerController or Character)) return node;
        return null;
    }
}
