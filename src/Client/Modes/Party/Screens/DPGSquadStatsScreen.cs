/*
 * Fills itself once, in OnPush, from what PartyRoom holds at that moment; later changes of scores
 * or members don't reach it. The icons here and the score labels in each SquadStatsRow both follow
 * the order of miniGameList, so an icon and the points that go with it share an index. When the
 * countdown ends, ShowRewards takes over and gets a callback that closes this screen.
 */
using System.Globalization;
using Protocol.Rooms;

namespace Client;

/// <summary>Shows how many points each member of the player's squad has won in each game.</summary>
public sealed class DPGSquadStatsScreen : PopUp
{
    /// <summary>Distance by which the podium is lowered, since it is larger here than in the rankings.</summary>
    const float kPodiumOffset = 160;

    [Field] TeamPodiumInfo m_teamPodium = null!;
    [Field] List<SquadStatsRow> mRows = [];
    [Field] DPGUIBackgroundHandler m_backgroundHandler = null!;
    [Field] List<Image> mGameIcons = [];
    [Field] Label m_squadTotalText = null!;
    [Field] PartyCountdown mCountdown = null!;

    public override void OnPush(Data data)
    {
        PushFinished();
        // Set before the early return, so the countdown can still lead on to the rewards if there
        // is no squad to show.
        mCountdown.Ended = OnNextBtnClicked;
        if (PartyRoom.Party is not { } party || PartyRoom.MySquadId is not { } squadId || PartyRoom.SquadOf(squadId) is not { } squad) return;
        m_backgroundHandler.UseMySquadColor();
        m_teamPodium.InitializePodium(squadId, PartyRoom.MyPlace, height: -kPodiumOffset, shouldAnimatePodium: false, clip: "idle");
        m_squadTotalText.Text = PartyRoom.ScoreOf(squadId).ToString(CultureInfo.InvariantCulture);
        foreach (var (i, icon) in mGameIcons.Index())
        {
            icon.Node.Active = i < party.miniGameList.Count;
            if (icon.Node.Active) icon.Sprite = DPGUIColorInfoHandler.GetGameInfoFor(party.miniGameList[i])?.GameIcon;
        }
        // Members who have left keep their row. The sort is stable: with scores 4, 9 and 9, the
        // first of the two nines leads and is marked as best.
        Actor[] members = [.. PartyRoom.State.Members(squad.Players.Concat(squad.LeftPlayers)).OrderByDescending(member => member.GetScore())];
        foreach (var (i, row) in mRows.Index())
        {
            row.Node.Active = i < members.Length;
            if (row.Node.Active) row.InitializeSquadStatsRow(members[i], party.miniGameList, isBest: i == 0);
        }
    }

    public override void OnPop() => PopFinished();

    void OnNextBtnClicked() => DPGGameEndScreen.ShowRewards(() => UIManager.Instance.CloseScreen(ScreenId.DPGSquadStatsScreenId, playAnimation: false));
}
