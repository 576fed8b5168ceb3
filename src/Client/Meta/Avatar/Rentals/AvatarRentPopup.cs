/*
 * Shows a few outfits and lets the player rent one drawn at random. Promotion packs an offer into
 * screen data and OfferIn unpacks it; OnPush then trims the items to the number of displays, sets
 * the texts, fills the displays and draws the item for the rental view. That view reports to
 * OnRentalDone, which closes the popup and, on success, equips the item and opens the reward
 * popup.
 */
using Tarsel.Analytics;

namespace Client;

/// <summary>Offers a skin to rent. If there are several, one of them is chosen at random.</summary>
public sealed class AvatarRentPopup : PopUp
{
    const string kUiName = "Rent_Popup";

    [Field] Label m_headerTxt = null!;
    [Field] Label m_descTxt = null!;
    [Field] RentalView rentalView = null!;
    [Field] Button m_closeBtn = null!;

    /// <summary>The displays on the left, in the middle and on the right.</summary>
    [Field] List<MirrorCharacterDisplay> m_characters = [];

    List<StoreItem> itemsToShow = [];
    ColorInfo? avatarColor;
    /// <summary>
    /// The first runs only for the close button, the second whenever the screen is popped.
    /// </summary>
    Action? OnCloseBtnClicked, OnDismiss;
    /// <summary>
    /// Index into itemsToShow, or -1 if there was nothing to draw from.
    /// </summary>
    int m_rewardIndex = -1;

    static GameManager Game => GameManager.GetInstance();

    /// <summary>Data of a promotion for outfits. It opens this popup, or after a match <see cref="QZAvatarPromotionPopup"/>.</summary>
    public static Data Promotion(OutfitOffer offer) =>
        new() { ["id"] = ScreenId.AvatarRentPopUpId, ["skns"] = offer.Items, ["clr"] = offer.Colour, ["args"] = offer.Buttons };

    /// <summary>Reads the offer from the data of a promotion.</summary>
    public static OutfitOffer OfferIn(Data promotion)
    {
        promotion.TryGet("skns", out List<StoreItem>? skins);
        promotion.TryGet("clr", out ColorInfo? colour);
        promotion.TryGet("args", out GamePopupArgs buttons);
        // Only a missing list is replaced by the skins that can be rented; an empty list in the
        // data stays empty.
        return new(skins ?? Game.GetSkinsToRent() ?? [], colour, buttons);
    }

    public override void OnSetup() => m_closeBtn.Tapped += OnCloseBtnClick;

    public override void OnPush(Data data)
    {
        PushFinished();
        OutfitOffer offer = OfferIn(data);
        avatarColor = offer.Colour;
        // Trimmed before the draw, so the chosen item is one that the player sees: with five items
        // and three displays, the draw is among the first three.
        itemsToShow = [.. offer.Items.Take(m_characters.Count)];
        InitializeUI(offer.Buttons);
        MirrorCharacterDisplay.PopulateCharacters(m_characters, itemsToShow, avatarColor);
        SetRentItemData();
    }

    public override void OnPop()
    {
        OnDismiss?.Invoke();
        PopFinished();
    }

    public override bool HoldsNotifications => true;

    void InitializeUI(GamePopupArgs popupArgs)
    {
        OnCloseBtnClicked = popupArgs.onCloseBtnClicked;
        OnDismiss = popupArgs.onDismiss;
        // A single item leaves nothing to chance, so the texts change from a draw to a plain
        // trial.
        bool isLucky = itemsToShow.Count > 1;
        m_headerTxt.Text = ScriptLocalization.Get(isLucky ? "Lucky Rent Chance" : "Rent a skin").ToUpperInvariant();
        m_descTxt.Text = ScriptLocalization.Get(isLucky ? "Get a chance to rent one of these special skins" : "Try this skin before you buy it");
    }

    void SetRentItemData()
    {
        m_rewardIndex = itemsToShow.Count > 0 ? App.Random.Next(itemsToShow.Count) : -1;
        // With nothing to offer the rental view is reset, and no item id is read.
        if (m_rewardIndex < 0)
        {
            rentalView.Reset();
            return;
        }
        string itemId = itemsToShow[m_rewardIndex].Id;
        rentalView.Init(new RentalViewArgs
        {
            itemId = itemId,
            isOwned = Game.IsItemOwned(itemId),
            isEquipped = CustomizationUtil.IsPartEquipped(itemId, itemsToShow[m_rewardIndex].ItemType),
            rentalItem = RentalManager.Instance.GetRentalItem(itemId),
            rentalDetail = RentalManager.Instance.GetCurrentRental(itemId),
            onRentalDone = OnRentalDone,
            allowRent = true,
            uiName = kUiName,
            uiLocation = QZGameAnalyticsDataHandler.GetGameScreenForTracking(Game.gameState),
        });
    }

    void OnRentalDone(bool isSuccess, string itemId)
    {
        // Closes on failure too. The item list and the drawn index are still read below, so
        // popping the screen must not clear them.
        Hide();
        if (!isSuccess)
        {
            QZPopUpManager.Instance?.ShowNotice(ScriptLocalization.Get("Failed to rent. Try again later."));
            return;
        }
        // The reward popup opens without waiting for the item to be equipped; the avatar event
        // follows from the callback.
        Game.EquipAvatar(CustomizationUtil.GetPartInfoForItemWithId(itemId), _ => QZ_GameEventHandler.Instance().TriggerOnPlayerAvatarChangedEvent());
        AvatarRentRewardPopup.Open(itemsToShow[m_rewardIndex], avatarColor, wasLucky: itemsToShow.Count > 1);
    }

    void OnCloseBtnClick()
    {
        // The popup is told to close before the caller's action runs, which may open something
        // else.
        Hide();
        OnCloseBtnClicked?.Invoke();
    }

    void Hide() => UIManager.Instance.CloseScreen(ScreenId.AvatarRentPopUpId);
}
