using Client;
using QZ_MiniTasks;
using VelMora.Core;

namespace Quorrels.UI.Screens;

/// <summary>Popup after a match. Lets the player claim finished missions, or offers the golden pass for those that require it.</summary>
public sealed class PumbleMissionPopup : PopUp, IListSource
{
    const int kOfferInterval = 3;
    const float kCardWidth = 488;

    [Field] Label m_header = null!;
    [Field] Label m_info = null!;
    [Field] ScrollList mMissions = null!;
    [Field] Template mCard = null!;
    [Field] Button m_claimBtn = null!;
    [Field] Node m_PurchaseHolder = null!;
    [Field] CustomButtonView m_btn_purches_option1 = null!;
    [Field] Button m_closeBtn = null!;

    List<IMission> mShownMissions = [];
    bool goldenMissionPop;

    static IBattlePassManager Passes => GameManager.GetInstance().BattlePassManager;
    static List<IMission> GoldenMissionsToClaim =>
        Passes.IsGoldPassUser ? [] : Passes.Missions.FindAll(mission => mission is { IsGolden: true, isCompleted: true, isRewarded: false });

    /// <summary>
    /// Opens a popup if the player is still at the results of a match: now and then an offer of the golden pass, otherwise the missions to claim.
    /// Returns false if no popup has been opened.
    /// </summary>
    public static async Task<bool> ShowAfterMatch(PopUp results)
    {
        bool isBeginner = !GameManager.GetInstance().ShowMissionAutoClaim();
        if (isBeginner) return false;
        await Passes.FetchCurrentBattlePass(fetchCached: false).For(results);
        bool isPassRunning = Passes.Current is { HasEnded: false };
        if (!isPassRunning || UIManager.Instance.GetTopScreen() != results) return false;
        // The match counts even if there can't be an offer.
        bool isThirdMatch = CountToThird(ScreenId.PumblePassPopupId);
        // TakePassOffer comes last, since it uses up the offer of the day.
        bool isOfferDue = isThirdMatch && !Passes.IsGoldPassUser && OfferPopupManager.TakePassOffer();
        if (isOfferDue)
        {
            PumblePassPopup.Open("BattlePass_Popup").Forget();
            return true;
        }
        if (!Passes.IsMissionAvailableToClaim()) return false;
        UIManager.Instance.QueuePush(ScreenId.PumbleMissionPopupId);
        return true;
    }

    /// <summary>Counts the calls for a popup. Returns true for every third one.</summary>
    static bool CountToThird(Id popup)
    {
        var promotions = GamePromotionsManager.Instance;
        promotions.UpdateDisplayCounterForPromo(popup.name);
        if (promotions.GetDisplayCountForPromo(popup.name) % kOfferInterval != 0) return false;
        promotions.ResetDisplayCounterForPromo(popup.name);
        return true;
    }

    public override void OnSetup()
    {
        m_closeBtn.Tapped += Hide;
        m_claimBtn.WhenPressed(AudioClipHandler.ClickPositive, () => Claim().Forget());
    }

    /// <summary>Claims the missions, then opens the pass to show the progress.</summary>
    async Task Claim()
    {
        m_claimBtn.Interactable = false;
        await Passes.AutoClaim().For(this);
        Hide();
        PumblePassScreen.Open(missions: true).Forget();
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        QZ_SoundManager.Instance.PlayAudioClip("Card_Stack");
        goldenMissionPop = CheckForGoldenPassPopUp();
        mShownMissions = goldenMissionPop ? GoldenMissionsToClaim : Passes.Missions.FindAll(Passes.CanClaimBattlePassMission);
        m_header.Text = ScriptLocalization.Get(goldenMissionPop ? "CLAIM GOLDEN PASS MISSIONS" : "CLAIM MISSIONS");
        m_info.Text = QZ_UI_Screen_Strings.MISSION_CLAIM_INFO;
        SetButtons();
        // Centres the cards if there are only a few.
        float margin = Math.Max(0, mMissions.Rect.Size.X - mShownMissions.Count * kCardWidth) / 2;
        mMissions.Padding = new(margin, margin, 0, 0);
        mMissions.Source = this;
    }

    public override void OnPop() => PopFinished();

    public override bool HoldsNotifications => true;

    public int GetNumberOfCells(ScrollList list) => mShownMissions.Count;
    public float GetCellViewSize(ScrollList list, int dataIndex) => kCardWidth;

    public Cell GetCellView(ScrollList list, int dataIndex, int cellIndex)
    {
        var card = (MissionCard)list.GetCell(mCard);
        var mission = mShownMissions[dataIndex];
        // The card shows the current value at once. Its turn only matters if it counts up.
        card.SetGameEndStateMissionInfo(mission, from: mission.currentValue, turn: 0);
        return card;
    }

    /// <summary>Whether to offer the golden pass this time: every third time that the player has finished missions which require it.</summary>
    static bool CheckForGoldenPassPopUp() => GoldenMissionsToClaim.Count > 0 && CountToThird(ScreenId.PumbleMissionPopupId);

    void SetButtons()
    {
        m_claimBtn.Node.Active = !goldenMissionPop;
        m_PurchaseHolder.Active = goldenMissionPop;
        if (!goldenMissionPop || GameElementManager.GetGameElementByType(BattlePassPurchaseHandler.kPass) is not { } pass) return;
        string price = pass.GetCurrentPriceAsString(pass.DefaultCurrencyType);
        m_btn_purches_option1.Init(price, AudioClipHandler.ClickBuy, OnCurrencyPurchesTap);
        m_btn_purches_option1.SetButtonWithIcon(price, OfferGoods.CoinOf(pass.DefaultCurrencyType));
    }

    void OnCurrencyPurchesTap() => Passes.PurchaseBattlePass(Passes.Current?.Id ?? "", response =>
    {
        if (response.IsSuccess) ShopCounter.AfterBattlePassPurchase();
        // The popup closes after a failure, too.
        if (this.IsAlive()) Hide();
    });

    void Hide() => UIManager.Instance.CloseScreen(id);
}
