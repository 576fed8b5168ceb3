using Arena;
using Client;
using Engine;
using Protocol.Rooms;

namespace Quorrels;

/// <summary>Whose figure something belongs to.</summary>
static class People
{
    internal static Node? Me
    {
        get
        {
            var game = GameManager.GetInstance();
            Component? me = game.GetMyClassicFigure() ?? game.GetMyPlayerController() ?? game.GetMyDPGPlayerController();
            return (me ?? Cast.Players.FirstOrDefault())?.Node;
        }
    }

    /// <summary>Who plays and has nothing open over the match sees himself: whatever took the picture away has given it back.</summary>
    internal static bool AmILost => Plays && Me is { IsActive: true } me && Camera.Main is { } camera && !camera.View.Contains(me.WorldPosition);

    static bool Plays
    {
        get
        {
            var known = GameManager.GetInstance().GameData;
            if (MatchFamilies.Current is not { IsInMatch: true } family || UIManager.Instance.GetTopScreen() is not null) return false;
            // a stage may be larger than its picture
            if (known.Game is not null) return family.LetsRoam && known.GetMyPlayer() is { IsAlive: true, IsSpectator: false };
            return known.State.IsMyPlayerPlaying() && known.State.MyPlayer() is var me && !me.IsEleminated() && me.GetPlayerStats() is not { isKilled: true };
        }
    }

    internal static bool IsWaitingName(Graphic graphic) => graphic is Label && graphic.Node.GetAbove<AcsLobbyPlayerController>() != null;

    /// <summary>The one to whom a name, a shadow or a face belongs; null for things and signs.</summary>
    internal static Node? Of(Node part)
    {
        for (var node = part; node != null; node = node.Parent)
            if (node.ComponentList.Exists(component => component is ClassicFigure or ISteeredFigure or AcsLobbyPlayerController or Character)) return node;
        return null;
    }
}
