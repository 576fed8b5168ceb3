using System.Globalization;
using Protocol.Rooms;

namespace Client;

/// <summary>The grid of modes that a host can choose for the room.</summary>
public sealed class GameModeViewConfig : CardGridConfig
{
    readonly List<CardViewArgs> gameModeList = [];
    GameModeViewInitArgs initArgs;

    public void Init(GameModeViewInitArgs args)
    {
        Reset();
        initArgs = args;
        // The loop may change initArgs.selectedMode, but each card is compared with the mode that was requested.
        GameMode requestedMode = args.selectedMode;
        foreach (var details in args.modeDetailsList ?? [])
        {
            bool canPlay = args.canPlayModeCheckFunc?.Invoke(details.Mode, args.isPublic) ?? true;
            if (canPlay)
            {
                gameModeList.Add(details.ToCard(requestedMode) with
                {
                    isEnabled = args.gameModeEnabledCheckFunc?.Invoke(details.Mode, args.isPublic) ?? true,
                    unlockPoints = args.iqUnlockPointsFetchFunc?.Invoke(details.Mode, args.isPublic) ?? 0,
                    pointsEarned = args.XPPointsEarned,
                });
            }
            else if (details.Mode == requestedMode)
            {
                // The requested mode can't be played, so the selection falls back to Hide & Seek.
                m_toggleGroup?.AllOff(silently: true);
                initArgs.selectedMode = GameMode.HIDE_N_SEEK;
            }
        }
        ShowCards(gameModeList, OnGameModeCardClick);
    }

    public void Reset()
    {
        gameModeList.Clear();
        ShowLoader(false);
    }

    public void ClearSelection(string cardId)
    {
        if (cardId == $"{(int)initArgs.selectedMode}") initArgs.selectedMode = GameMode.NONE;
        m_cardGridView.Refresh();
    }

    public void OnGameModeCardClick(string id)
    {
        initArgs.selectedMode = (GameMode)int.Parse(id, CultureInfo.InvariantCulture);
        initArgs.onCardSelected?.Invoke((int)initArgs.selectedMode, initArgs.syncToServer);
    }

    protected override bool IsSelected(CardViewArgs card) => card.mode == (int)initArgs.selectedMode;
}
