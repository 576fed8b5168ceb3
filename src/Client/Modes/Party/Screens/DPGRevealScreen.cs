using Protocol.Rooms;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>Introduces a game: the player's squad (first game only), all squads with the game's poster, and the rules unless all players know them.</summary>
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
        if (status == mShown) return;
        bool isFirst = mShown.Length == 0;
        Action? showContent = status switch
        {
            Statuses.DPG_MINIGAME_REVEAL => ShowTeamsRevealUI,
            Statuses.DPG_MINIGAME_FTUE => ShowMiniGameFtueUI,
            Statuses.DPG_SQUAD_REVEAL when isFirst => ShowSquadRevealUI,
            // The screen has loaded so late that the match has already gone on.
            _ when isFirst => ShowTeamsRevealUI,
            // The game begins. The screen keeps its content while it fades out.
            _ => null,
        };
        if (showContent is null) return;
        mShown = status;
        HideAllUI();
        showContent();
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
