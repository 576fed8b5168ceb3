using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>How everybody is doing, my side first.</summary>
public sealed class InGameTeamStatsPopup : PopUp
{
    [Field] Template pfab_PlayerIcon = null!;
    [Field] Node m_Content = null!;
    [Field] Node mLine = null!;
    [Field] Button closedButton = null!;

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
        UIManager.Instance.CloseScreen(id, false);
    }

    void InitializeUI()
    {
        Fill(TeamSides.Mine);
        mLine.Index = m_Content.Children.Length - 1;
        Fill(TeamSides.Other);
    }

    void Fill(string squadId)
    {
        foreach (Actor player in Room.GetSquadPlayers(squadId)) pfab_PlayerIcon.Make(m_Content).Get<PlayerStatsScript>()!.SetInfo(player);
    }
}
