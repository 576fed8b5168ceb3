/*
 * Offers the maps as cards and starts a hidden-role match on the chosen one. OnPush reads the mode
 * and builds the cards. A tap then leads through OnCardBtnClicked, StartMatch and
 * TakePlayerToLobby to RoomEntry, with the chosen mode and map kept in fields between these steps.
 */
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>Lets players who have unlocked more than one map choose where to play.</summary>
public sealed class QZMapSelectionPopUp : PopUp
{
    [Field] GameMapOptions mapOptions = null!;
    [Field] Button mCloseBtn = null!;
    [Field] Template mCard = null!;
    [Field] Node mCardHolder = null!;
    [Field] QZ_ToggleButtonGroup mButtonGroup = null!;
    [Field] Label mHeaderTxt = null!;

    readonly List<QZMapSelectionCard> mMapCardsList = [];
    List<QZMapSelectionUIDetails> mMapDetails = [];
    GameMode mCurrentSelectedMode;
    GameMap mCurrentSelectedMap;

    /// <summary>
    /// The key must be the one that OnPush reads, or the popup falls back to HIDE_N_SEEK.
    /// </summary>
    public static void Open(GameMode mode) => UIManager.Instance.QueuePush(ScreenId.MapSelectionPopUpId, new() { ["mode"] = mode });

    public override void OnSetup()
    {
        mHeaderTxt.Text = QZ_UI_Screen_Strings.SELECT_MAP.ToUpperInvariant();
        mCloseBtn.Tapped += OnCloseBtnClicked;
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        if (!data.TryGet("mode", out GameMode mode)) mode = GameMode.HIDE_N_SEEK;
        InitializeMapSelectionPopUp(mode);
    }

    public override void OnPop() => PopFinished();

    public void InitializeMapSelectionPopUp(GameMode mode)
    {
        // Set before the early return below, so that cards which exist already start a match in
        // the new mode.
        mCurrentSelectedMode = mode;
        if (mMapCardsList.Count > 0)
        {
            // The cards exist already if the popup is cached between two uses, which it isn't at present. Only their tips are set again.
            foreach (var (card, map) in mMapCardsList.Zip(mMapDetails)) card.SetTextElements(map.TipDesc);
            return;
        }
        // Cards are added in this same order, which lets Zip pair each card with its own map.
        mMapDetails = [.. mapOptions.mapDetails.OrderBy(map => map.SortOrder)];
        foreach (var map in mMapDetails)
        {
            var card = mCard.Make(mCardHolder).Get<QZMapSelectionCard>()!;
            card.Node.Name = map.MapType.ToString();
            card.InitializeCard((int)map.MapType, map.TipDesc, map.ButtonText, map.MapIcon,
                mButtonGroup, OnCardBtnClicked, map.IsNew, GetSelectedStateMapAnimName((int)map.MapType));
            mMapCardsList.Add(card);
        }
    }

    public static AnimStateDetail GetSelectedStateMapAnimName(int map) => AnimStateDetail.For((GameMap)map);

    /// <summary>Leads to a room with the selected map. The random card stands for any map.</summary>
    public void OnCardBtnClicked(int cardId)
    {
        if (cardId == (int)QZMapCombo.eRandom)
        {
            // The random entry is removed so that it can't be drawn itself. With eMansion and
            // ePrision left in that order, Next(2) gives 0 or 1, and a 0 turns cardId into 1, the
            // number of eMansion. At least one real map must be in the list.
            var maps = mMapDetails.FindAll(map => map.MapType != QZMapCombo.eRandom);
            cardId = (int)maps[App.Random.Next(maps.Count)].MapType;
        }
        // A map has the same number in both enums.
        if (Enum.IsDefined((QZMapCombo)cardId)) StartMatch((GameMap)cardId);
    }

    public void StartMatch(GameMap map)
    {
        // Kept in a field because the callback below receives only a game id. Without a connection
        // nothing more happens and the popup stays open.
        mCurrentSelectedMap = map;
        if (QZ_UtilityClass.CheckForInternetOrShowAlert())
            GameModeFTUEScreen.ShowOnceThen(QZ_UtilityClass.GetGameIdForMode(mCurrentSelectedMode), TakePlayerToLobby);
    }

    public void TakePlayerToLobby(string gameId)
    {
        GameModeFTUEManager.GetInstance().UpdateFTUEStatusAsCompleted(gameId);
        // The mode has travelled as a game id, so the two conversions in QZ_UtilityClass must undo
        // each other for the right mode to start.
        CheckAndStartNewGame(QZ_UtilityClass.GetGameModeForId(gameId), mCurrentSelectedMap);
    }

    /// <summary>
    /// The popup closes only once the session is renewed and the request is sent. If the session
    /// fails, it stays open and the player can choose again.
    /// </summary>
    public void CheckAndStartNewGame(GameMode mode, GameMap map) =>
        RoomEntry.StartClassic(mode, map, () => UIManager.Instance.CloseScreen(ScreenId.MapSelectionPopUpId, playAnimation: false));

    public void OnCloseBtnClicked()
    {
        QZ_SoundManager.Instance.PlayButtonClickClip();
        UIManager.Instance.CloseScreen(ScreenId.MapSelectionPopUpId);
    }
}
