using Arena;
using Client;
using Engine;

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

    internal static bool IsWaitingName(Graphic graphic) => graphic is Label && graphic.Node.GetAbove<AcsLobbyPlayerController>() != null;

    /// <summary>The one to whom a name, a shadow or a face belongs; null for things and signs.</summary>
    internal static Node? Of(Node part)
    {
        for (var node = part; node != null; node = node.Parent)
            if (node.ComponentList.Exists(component => component is ClassicFigure or ISteeredFigure or AcsLobbyPlayerController or Character)) return node;
        return null;
    }
}
