/*
 * Dresses one float in the look of a given squad and puts a figure on it for each current player,
 * as far as there are figures.
 */
using Protocol.Rooms;

namespace Client;

/// <summary>A squad on its rubber pool float, with the squad's icon and name.</summary>
public sealed class DPGTeamPlayersInfo : Component
{
    [Field] Image m_teamColorBg = null!, mHead = null!, m_teamIconImg = null!;
    [Field] Node m_teamHighlighterImg = null!;
    [Field] Label m_teamNameTxt = null!;
    [Field] List<Skeleton> m_teamPlayersAvatar = [];

    public void InitializeTeamInfo(string squadId)
    {
        // Players who have left don't count here, so a squad with nobody remaining is hidden, as
        // is an unknown id.
        Node.Active = PartyRoom.SquadOf(squadId) is { Players.Count: > 0 };
        if (PartyRoom.SquadOf(squadId) is not { } squad || DPGUIColorInfoHandler.GetTeamUIInfoFor(squadId) is not { } look) return;
        m_teamColorBg.Color = look.TeamColor;
        mHead.Sprite = look.FloatHead;
        m_teamIconImg.Sprite = look.TeamIcon;
        m_teamNameTxt.Text = PartyRoom.NameOf(squad);
        m_teamNameTxt.Color = look.GradientFlagColor;
        m_teamHighlighterImg.Active = squadId == PartyRoom.MySquadId;
        foreach (var (i, figure) in m_teamPlayersAvatar.Index())
        {
            figure.Node.Active = i < squad.Players.Count;
            // Keeps the index below within Players: with 2 players and 4 figures, figures 2 and 3
            // are hidden and skipped.
            if (!figure.Node.Active) continue;
            AvatarManager.Instance.SetActorCustomization(PartyRoom.Find(squad.Players[i]), figure, "ms_prop_drag_claw", loop: false).Forget();
        }
    }
}
