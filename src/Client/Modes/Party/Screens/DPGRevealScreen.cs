using Protocol.Rooms;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>Introduces each game: shows the player's squad before the first one, then all squads with the game's poster, then the rules.</summary>
public sealed class DPGRevealScreen : GameStateActorListener
{
    [Field] DPGSquadRevealScreen m_DPGSquadRevealScreen = null!;
    [Field] DPGTeamsRevealScreen m_DPGTeamsRevealScreen = null!;
    [Field] DPGMiniGameFtueScreen m_DPGMiniGameFtueScreen = null!;

    string mShown = "";

    public void InitializeDPGRevealScreen() => Show(PartyRoom.PartyStatus);

    protected override void OnActorCompUpdated(ActorCompUpdatedEventArgs e)
    {
        if (e.CompUpdated is { Type: Types.STATUS, Id: Ids.DPG_STATUS, Data: Status status }) Show(status.CurrentStatus);
    }

    void Show(string status)
    {
        bool isRules = status == Statuses.DPG_MINIGAME_FTUE, isSquad = status == Statuses.DPG_SQUAD_REVEAL;
        bool isFirst = mShown.Length == 0;
        // After the first content, only a new game and its rules are shown. When the game begins, this screen fades out with what it shows.
        bool hasNewContent = isFirst || isRules || status == Statuses.DPG_MINIGAME_REVEAL;
        if (status == mShown || !hasNewContent) return;
        mShown = status;
        HideAllUI();
        if (isSquad) ShowSquadRevealUI();
        else if (isRules) ShowMiniGameFtueUI();
        else ShowTeamsRevealUI();
    }

    void HideAllUI() => m_DPGSquadRevealScreen.Node.Active = m_DPGMiniGameFtueScreen.Node.Active = m_DPGTeamsRevealScreen.Node.Active = false;

    void ShowSquadRevealUI()
    {
        m_DPGSquadRevealScreen.Node.Active = true;
        string header = PartyRoom.IsWatching ? YOU_ARE_SPECTATOR : YOUR_SQUAD;
        m_DPGSquadRevealScreen.InitializeScreen(header, showTimer: true, isActingAsRevealScreen: true, celebratoryUI: false);
    }

    void ShowTeamsRevealUI()
    {
        m_DPGTeamsRevealScreen.Node.Active = true;
        m_DPGTeamsRevealScreen.InitializeTeamsRevealUI();
    }

    void ShowMiniGameFtueUI()
    {
        m_DPGMiniGameFtueScreen.Node.Active = true;
        m_DPGMiniGameFtueScreen.InitializeScreen(PartyRoom.GameId);
    }
}
