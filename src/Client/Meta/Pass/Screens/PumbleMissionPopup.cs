using Client;
using QZ_MiniTasks;
using VelMora.Core;

namespace Quorrels.UI.Screens;

/// <summary>Some notes off the board after a match: finished missions that wait to be claimed, or that only the golden pass pays.</summary>
public sealed class PumbleMissionPopup : PopUp, IListSource
{
    const int kEvery = 3;
    const float kCard = 488;

    [Field] Label m_header = null!;
    [Field] Label m_info = null!;
    [Field] ScrollList mMissions = null!;
    [Field] Template mCard = null!;
    [Field] Button m_claimBtn = null!;
    [Field] Node m_PurchaseHolder = null!;
    [Field] CustomButtonView m_btn_purches_option1 = null!;
    [Field] Button m_closeBtn = null!;

    List<IMission> mWaiting = [];
    bool goldenMissionPop;

    static IBattlePassManager Passes => GameManager.GetInstance().BattlePassManager;
    static List<IMission> GoldenOnes =>
        Passes.IsGoldPassUser ? [] : Passes.Missions.FindAll(mission => mission is { IsGolden: true, isCompleted: true, isRewarded: false });

    /// <summary>
    /// What the pass has to say after a match, if the player still looks at that screen when it is known: every third time the golden one, once a day.
    /// False when that is nothing.
    /// </summary>
    public static async Task<bool> ShowAfterMatch(PopUp results)
    {
        if (!GameManager.GetInstance().ShowMissionAutoClaim()) return false;
        await Passes.FetchCurrentBattlePass(false).For(results);
        if (Passes.Current is not { HasEnded: false } || UIManager.Instance.GetTopScreen() != results) return false;
        if (IsThird(ScreenId.PumblePassPopupId) && !Passes.IsGoldPassUser && OfferPopupManager.TakePassOffer())
            PumblePassPopup.Open("BattlePass_Popup").Forget();
        else if (Passes.IsMissionAvailableToClaim()) UIManager.Instance.QueuePush(ScreenId.PumbleMissionPopupId);
        else return false;
        return true;
    }

    /// <summary>Counts that popup, and begins anew with every third.</summary>
    static bool IsThird(Id popup)
    {
        var shown = GamePromotionsManager.Instance;
        shown.UpdateDisplayCounterForPromo(popup.name);
        if (shown.GetDisplayCountForPromo(popup.name) % kEvery != 0) return false;
        shown.ResetDisplayCounterForPromo(popup.name);
        return true;
    }

    public override void OnSetup()
    {
        m_closeBtn.Tapped += Hide;
        m_claimBtn.WhenPressed(AudioClipHandler.ClickPositive, () => Claim().Forget());
    }

    /// <summary>The pass shows how far they have brought him.</summary>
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
        mWaiting = goldenMissionPop ? GoldenOnes : Passes.Missions.FindAll(Passes.CanClaimBattlePassMission);
        m_header.Text = ScriptLocalization.Get(goldenMissionPop ? "CLAIM GOLDEN PASS MISSIONS" : "CLAIM MISSIONS");
        m_info.Text = QZ_UI_Screen_Strings.MISSION_CLAIM_INFO;
        SetButtons();
        // a few hang in the middle
        float free = Math.Max(0, mMissions.Rect.Size.X - mWaiting.Count * kCard) / 2;
        mMissions.Padding = new(free, free, 0, 0);
        mMissions.Source = this;
    }

    public override void OnPop() => PopFinished();

    public override bool WantsQuiet => true;

    public int GetNumberOfCells(ScrollList list) => mWaiting.Count;
    public float GetCellViewSize(ScrollList list, int dataIndex) => kCard;

    public Cell GetCellView(ScrollList list, int dataIndex, int cellIndex)
    {
        var card = (MissionCard)list.GetCell(mCard);
        card.SetGameEndStateMissionInfo(mWaiting[dataIndex], mWaiting[dataIndex].currentValue, 0);
        return card;
    }

    /// <summary>While golden missions wait for the golden pass, every third time it is sold here.</summary>
    static bool CheckForGoldenPassPopUp() => GoldenOnes.Count > 0 && IsThird(ScreenId.PumbleMissionPopupId);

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
        if (this.IsAlive()) Hide();
    });

    void Hide() => UIManager.Instance.CloseScreen(id);
}
