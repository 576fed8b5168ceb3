namespace Client;

/// <summary>Offers something to wear for a while; of several things chance picks the one that can be had.</summary>
public sealed class AvatarRentPopup : PopUp
{
    const string kPlace = "Rent_Popup";

    [Field] Label m_headerTxt = null!;
    [Field] Label m_descTxt = null!;
    [Field] RentalView rentalView = null!;
    [Field] Button m_closeBtn = null!;

    /// <summary>Left, middle, right.</summary>
    [Field] List<MirrorCharacterDisplay> m_characters = [];

    List<StoreItem> itemsToShow = [];
    Action? OnCloseBtnClicked;
    int m_rewardIndex;

    static GameManager Game => GameManager.GetInstance();

    StoreItem? Prize => itemsToShow.ElementAtOrDefault(m_rewardIndex);

    public override void OnSetup() => m_closeBtn.Tapped += OnCloseBtnClick;

    public override void OnPush(Data data)
    {
        PushFinished();
        var items = data.TryGet("skns", out List<StoreItem>? offered) ? offered : Game.GetSkinsToRent();
        itemsToShow = [.. (items ?? []).Take(m_characters.Count)];
        OnCloseBtnClicked = data.TryGet("args", out GamePopupArgs args) ? args.onCloseBtnClicked : null;
        bool isLucky = itemsToShow.Count > 1;
        m_headerTxt.Text = ScriptLocalization.Get(isLucky ? "Lucky Rent Chance" : "Rent a skin");
        m_descTxt.Text = ScriptLocalization.Get(isLucky ? "Get a chance to rent one of these special skins" : "Try this skin before you buy it");
        m_rewardIndex = itemsToShow.Count > 0 ? App.Random.Next(itemsToShow.Count) : 0;
        MirrorCharacterDisplay.Show(m_characters, itemsToShow);
        ShowRental();
    }

    public override void OnPop() => PopFinished();

    void ShowRental()
    {
        if (Prize is { } item) rentalView.Init(
            item.Id, Game.GetMyProfile().Avatar is { } look && (look.Hat == item.Id || look.HeroId == item.Id), kPlace, OnRentalDone);
        else rentalView.Reset();
    }

    void OnRentalDone(AdStatus status, string itemId)
    {
        if (status == AdStatus.SKIPPED)
        {
            ShowRental();
            return;
        }
        Hide();
        if (status != AdStatus.SUCCESS || Prize is not { } item)
        {
            QZPopUpManager.Instance?.ShowNotice(ScriptLocalization.Get("Failed to rent. Try again later."));
            return;
        }
        Game.EquipAvatar(CustomizationUtil.GetPartInfoForItemWithId(itemId), _ => QZ_GameEventHandler.Instance().TriggerOnPlayerAvatarChangedEvent());
        AvatarRentRewardPopup.Open(item, itemsToShow.Count > 1);
    }

    void OnCloseBtnClick()
    {
        Hide();
        OnCloseBtnClicked?.Invoke();
    }

    void Hide() => UIManager.Instance.CloseScreen(ScreenId.AvatarRentPopUpId);
}
