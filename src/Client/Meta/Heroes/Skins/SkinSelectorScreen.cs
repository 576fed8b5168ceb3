using Client;
using QZ_MiniTasks;

namespace Quorrels.UI.Screens;

/// <summary>Lists the skins of a hero. The player can try them on, equip them and buy them.</summary>
public sealed class SkinSelectorScreen : PopUp, IListSource
{
    const float kSlideTime = 0.4f, kHiddenMargin = 200;

    /// <summary>Location of the purchases in the analytics. Purchases on the screen of the levels have the same one.</summary>
    const string kEventLocation = "Level_Up";

    [Field] ScrollList m_scrollView = null!;
    [Field] Template m_rowPrefab = null!;
    [Field] float m_rowHeight = 200;
    [Field] Node m_animComponent = null!;
    [Field] Button m_closeBtn = null!;

    readonly List<SkinRowData> rowData = [];
    Action<bool>? refreshCallback;
    Action<HeroSkinData>? viewSkinCallback;

    static ISkinService Skins => GameManager.GetInstance().SkinManager!;

    /// <param name="onTriedOn">Called with each skin that is tapped, so that the hero can be shown in it.</param>
    /// <param name="showEquipped">Called with true to show the hero in the equipped skin again: after a change, and when the list closes.</param>
    public static void Open(IPlayerHero hero, List<HeroSkinData> skins, Action<HeroSkinData> onTriedOn, Action<bool> showEquipped) =>
        UIManager.Instance.QueuePush(ScreenId.SkinSelectorScreenId,
            new() { ["hero"] = hero, ["skins"] = skins, ["vcallback"] = onTriedOn, ["callback"] = showEquipped });

    public override void OnSetup()
    {
        m_scrollView.Source = this;
        m_closeBtn.Tapped += Hide;
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        data.TryGet("callback", out refreshCallback);
        data.TryGet("vcallback", out viewSkinCallback);
        data.TryGet("hero", out IPlayerHero? hero);
        var shown = hero ?? GameManager.GetInstance().CurrentHero;
        if (shown is null) return;
        data.TryGet("skins", out List<HeroSkinData>? given);
        var skins = given ?? Skins.Configuration.GetSupportedSkins(shown.BaseId);
        rowData.Clear();
        rowData.AddRange(skins.Select(skin => new SkinRowData(shown, skin)));
        m_scrollView.Reload(factor: 0);
        Show();
    }

    /// <summary>Shows the equipped skin again. The list may have been closed without <see cref="Hide"/>, while the hero was trying on another skin.</summary>
    public override void OnPop()
    {
        ShowEquippedSkin();
        PopFinished();
    }

    public int GetNumberOfCells(ScrollList list) => rowData.Count;
    public float GetCellViewSize(ScrollList list, int dataIndex) => m_rowHeight;

    public Cell GetCellView(ScrollList list, int dataIndex, int cellIndex)
    {
        var cell = (SkinRowCellView)list.GetCell(m_rowPrefab);
        var row = rowData[dataIndex];
        cell.Node.Name = $"[Row] {row.Name}";
        cell.SetData(row, OnRowButtonClick);
        return cell;
    }

    public void Show()
    {
        var rect = m_animComponent.Rect!;
        rect.Position = rect.Position with { Y = -heightToMove };
        rect.SlideTo(x: null, y: 0, kSlideTime).With(Ease.OutBack);
    }

    public void Hide()
    {
        ShowEquippedSkin();
        // If the list is opened again while this one slides out, a new one is created.
        UIManager.Instance.CloseAfter(this, m_animComponent.Rect!.SlideTo(x: null, -heightToMove, kSlideTime / 2).With(Ease.InQuad));
    }

    void ShowEquippedSkin() => refreshCallback?.Invoke(true);

    float heightToMove => m_animComponent.Rect!.Size.Y + kHiddenMargin;

    void OnRowButtonClick(SkinRowData row)
    {
        viewSkinCallback?.Invoke(row.Skin);
        if (!row.IsUnlocked) ToastMessageHandler.Instance?.ShowToastmessage(row.LockText);
        else if (row.IsEquipped()) return;
        else if (row.IsOwned()) EquipSkin(row);
        else ShowPurchaseConfirmationPopup(row);
    }

    void EquipSkin(SkinRowData row, Action? then = null)
    {
        if (!QZ_UtilityClass.CheckForInternetOrShowAlert()) return;
        Skins.Inventory.EquipSkin(row.BaseHeroId, row.Skin, isDone =>
        {
            if (!isDone) QZPopUpManager.Instance?.ShowNotice(ErrorMessages.GENERIC_ERROR_MESSAGE);
            if (!this.IsAlive()) return;
            // A skin that was just bought is now owned, even if it couldn't be equipped.
            m_scrollView.Reload();
            if (!isDone) return;
            QZ_SoundManager.Instance.PlayAudioClip("Outfit_On");
            ShowEquippedSkin();
            then?.Invoke();
        });
    }

    void ShowPurchaseConfirmationPopup(SkinRowData row)
    {
        if (row.Skin.ItemElement is not { } item) return;
        bool canBuy = row.IsHeroOwned();
        GenericPurchaseView.Open(new PurchaseAlertViewArgs
        {
            alertViewArgs = new()
            {
                header = ScriptLocalization.Get("CONFIRM PURCHASE"),
                subHeader = row.Name.ToUpperInvariant(),
                message = ScriptLocalization.Get(row.Skin.Description),
                fgUrl = row.Skin.Image + "_full",
                // Without a text, the button is hidden.
                leftBtnTxt = canBuy ? item.CurrentPriceStr : "",
                leftBtnClicked = () => PurchaseSkin(row, item),
                allowCloseOnButtonTap = true,
            },
            leftBtnIcon = item.DefaultCurrencyType,
            subMessage = canBuy ? "" : ScriptLocalization.Format("YOU NEED TO UNLOCK {0}", row.HeroName.ToUpperInvariant()),
        });
    }

    void PurchaseSkin(SkinRowData row, GameElement item) => QZPopUpManager.PurchaseUIController.PurchaseItem(new(item)
    {
        isAsked = true, // the player has just agreed to the price
        purchaseCallback = response =>
        {
            if (response.IsSuccess && this.IsAlive()) EquipSkin(row, () => CharacterRevealScreen.Open([row.Skin.Id]));
        },
        hasIt = row.IsOwned,
        via = new(eventLocation: kEventLocation),
    });
}
