using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>The scoreboard during a match. The player's own team comes first.</summary>
public sealed class InGameTeamStatsPopup : PopUp
{
    [Field] Template pfab_PlayerIcon = null!;
    [Field] Node m_Content = null!;
    [Field] Node mLine = null!;
    [Field] Button closedButton = null!;

    readonly List<string> mySquadPlrs = [], oppSquadPlrs = [];
    string sMySquadId = "", sOppSquadId = "";

    static State? Room => GameManager.GetInstance().GameData.State;

    public override void OnSetup() => closedButton.Tapped += ClosedButtonOnTap;

    public override void OnPush(Data data)
    {
        PushFinished();
        InitializeUI();
    }

    public override void OnPop() => PopFinished();

    public void ClosedButtonOnTap()
    {
        QZ_SoundManager.Instance.PlayButtonClickClip();
        UIManager.Instance.CloseScreen(id, playAnimation: false);
    }

    void InitializeUI()
    {
        sMySquadId = TeamSides.Mine;
        sOppSquadId = TeamSides.Other;
        // The lists are still empty, since the popup is created anew each time it opens.
        mySquadPlrs.AddRange(TeamSides.IdsOf(sMySquadId));
        oppSquadPlrs.AddRange(TeamSides.IdsOf(sOppSquadId));
        AddRows(mySquadPlrs);
        // Moves the line to the end: below the rows of the player's own team, and above those of the other team.
        mLine.Index = int.MaxValue;
        AddRows(oppSquadPlrs);
    }

    void AddRows(List<string> playerIds)
    {
        foreach (string playerId in playerIds)
            if (Room.GetActorPlayer(playerId) is { } player) pfab_PlayerIcon.Make(m_Content).Get<PlayerStatsScript>()!.SetInfo(player);
    }
}
