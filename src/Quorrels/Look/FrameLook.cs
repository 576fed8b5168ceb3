using Arena;
using Client;
using Engine;

namespace Quorrels;

/// <summary>Looks at the picture as the player does: can he read, press and see what he must?</summary>
static class FrameLook
{
    internal static List<Finding> Now()
    {
        var findings = new List<Finding>();
        var parts = PictureCheck.Run(findings, MyFigure);
        WordCheck.Run(parts, findings);
        PlateCheck.Run(parts, findings);
        ButtonCheck.Run(parts, findings);
        return findings;
    }

    static Node? MyFigure
    {
        get
        {
            var game = GameManager.GetInstance();
            Component? me = game.GetMyClassicFigure() ?? game.GetMyPlayerController() ?? game.GetMyDPGPlayerController();
            return (me ?? Cast.Players.FirstOrDefault())?.Node;
        }
    }
}
