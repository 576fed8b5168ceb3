using System.Collections;
using System.Globalization;
using Api;
using Client;
using QZ.Core;
using QZ_MiniTasks;
using QZ_UIScreens;
using static Client.QZ_UI_Screen_Strings;

namespace QZ.UI;

/// <summary>Popup with the daily wheel, the chance of each rarity and the number of spins left.</summary>
public sealed class LuckySpinnerPopUp : PopUp
{
    const string kUiLocation = "Home";
    const float kBarEdge = 3, kMinBarWidth = 12, kSlideDuration = 6, kScaleTime = 0.3f;

    [Field] PickerWheel mWheel = null!;
    [Field] Button m_closeBtn = null!;
    [Field] List<Panel> rarityFillerList = [];
    [Field] List<Label> rarityPercentageTxtList = [];
    [Field] Label freeDecTxt = null!;
    [Field] Node NoMoreSpinCountBG = null!;
    [Field] Label noMoreSpinResetTimeTxt = null!;
    [Field] Button m_freeSpinBtn = null!;
    [Field] Button m_videoAdBtn = null!;
    [Field] Node CountBG = null!;
    [Field] Node mClapperBoard = null!;
    [Field] Node mFreeTxt = null!;
    [Field] Label countTxt = null!;
    [Field] Label resetTimeTxt = null!;

    /// <summary>Image over the hub, which shows the outfits and pets on the wheel in turn.</summary>
    [Field] Image imgSpinnerItem = null!;

    readonly List<Sprite> listSprite = [];
    Routine? slideShowRoutine;
    int iCurrIndex;
    bool mIsSpinning;

    static GameManager Game => GameManager.GetInstance();
    static bool IsAdReady => AdManager.GetInstance().IsAdAvailable(AdFormatType.Video, AdPlacementIds.DailyAdSpin);

    public override void OnSetup()
    {
        m_closeBtn.Tapped += () => UIManager.Instance.CloseScreen(id);
        m_freeSpinBtn.Tapped += OnFreeSpinButtonTap;
        m_videoAdBtn.Tapped += OnAdBtnTapped;
    }

    public override void OnPush(Data data)
    {
        // Updates the player's data in the background.
        VLSDKManager.Instance.GetPlayerGame(VLConstants.ClientGameId, VLSDKManager.PlayerId);
        PushFinished();
        mWheel.Drift();
        Show();
        Schedule(Refresh, after: 1, every: 1);
    }

    public override void OnPop() => PopFinished();

    protected override void OnEnabled()
    {
        AdEventCallbacks.OnAdAvailable += OnAdAvailable;
        Game.SetISpinnerCallback(SpinnerCallBack);
    }

    protected override void OnDisabled()
    {
        AdEventCallbacks.OnAdAvailable -= OnAdAvailable;
        Game.SetISpinnerCallback(null);
    }

    /// <summary>Shows the wheel, its chances and the spins left. While the wheel is being fetched, only the buttons are updated.</summary>
    void Show()
    {
        var spinner = Game.GetSpinner(force: false);
        SetBottomPanel(spinner?.CurrentSpinStatus.GetCurrentSpinInfo());
        UpdateTimer();
        if (spinner == null) return;
        mWheel.Show(spinner.GetSpinnerItems());
        SetChanceInfo(spinner.GetDistribution());
        InitSpinnerItem(spinner);
    }

    void SetChanceInfo(IReadOnlyDictionary<string, float>? distribution)
    {
        if (distribution is null) return;
        // The backend sends the rarities in the order of the rows.
        foreach (var (i, percent) in distribution.Values.Index().Take(rarityFillerList.Count))
        {
            float fullWidth = rarityFillerList[i].Node.Parent!.Rect!.Size.X - 2 * kBarEdge;
            float width = MathF.Max(kMinBarWidth, fullWidth * percent / 100);
            rarityFillerList[i].Rect.SizeDelta = new(width, rarityFillerList[i].Rect.SizeDelta.Y);
            rarityPercentageTxtList[i].Text = percent.ToString(CultureInfo.InvariantCulture) + "%";
        }
    }

    void SetBottomPanel(SpinStatus? spins)
    {
        bool isFree = spins?.Type == SpinStatusType.Freespin || !AdManager.GetInstance().IsAdsEnabled;
        bool hasSpinsLeft = spins != null && spins.Used < spins.Total;
        m_freeSpinBtn.Node.Active = hasSpinsLeft && isFree;
        m_videoAdBtn.Node.Active = hasSpinsLeft && !isFree;
        CountBG.Active = hasSpinsLeft;
        mFreeTxt.Active = isFree;
        mClapperBoard.Active = !isFree;
        countTxt.Text = $"{spins?.Total - spins?.Used}/{spins?.Total}";
        NoMoreSpinCountBG.Active = spins != null && !hasSpinsLeft;
        freeDecTxt.Text = AdManager.GetInstance().IsAdsEnabled ? FREE_SPIN_INFO : "";
        SetWatchAdButtonState();
    }

    void UpdateTimer()
    {
        if (Game.GetSpinner(force: false)?.CurrentSpinStatus.GetCurrentSpinInfo() is not { } spins) return;
        // Despite its name, ResetIn is a point in time.
        var left = TimeSpan.FromSeconds(Math.Max(0, spins.ResetIn - VLSDKManager.ServerTimestamp));
        noMoreSpinResetTimeTxt.Text = $"{RESET_IN} {Util.GetTimeDurationString(left, requiredSectionCount: 3)}";
        resetTimeTxt.Text = $"{RESET_IN} {Util.GetTimeDurationString(left, requiredSectionCount: 2)}";
    }

    void Refresh()
    {
        CheckNetwork();
        UpdateTimer();
        SetWatchAdButtonState();
    }

    void CheckNetwork()
    {
        if (mIsSpinning || Device.Network != Network.None) return;
        UIManager.Instance.CloseScreenById(id.name);
        QZPopUpManager.Instance?.ShowNotice(ErrorMessages.NO_INTERNET);
    }

    void OnFreeSpinButtonTap() => Spin(m_freeSpinBtn);
    void OnAdBtnTapped() => Spin(m_videoAdBtn);

    void Spin(Button button)
    {
        if (mIsSpinning || Game.GetSpinner(force: false) is not { } spinner) return;
        mIsSpinning = true;
        m_freeSpinBtn.Interactable = m_videoAdBtn.Interactable = false;
        QZ_UtilityClass.ShowScaleDownAnimOnBtnClick(button.Node, AudioClipHandler.ClickPositive, ClaimSpin);

        // Shows an ad first, if the spin needs one.
        void ClaimSpin() => Game.GetSpinnerManager().ClaimSpinnerRewards(spinner, response => OnSpinnerCallback(spinner, response), kUiLocation);
    }

    void OnSpinnerCallback(ISpinner spinner, VLAPIResponse<ClaimSpinnerRewardReply> response)
    {
        if (!this.IsAlive())
        {
            if (response.IsSuccess) ShowPrizeAfterClosing(spinner, response.Response);
            return;
        }
        mIsSpinning = false;
        m_freeSpinBtn.Interactable = true;
        SetWatchAdButtonState();
        if (response.IsSuccess)
        {
            UIManager.Instance.CloseScreenById(id.name);
            LuckySpinnerScreenScript.Open(spinner, response.Response);
            return;
        }
        // There is no message if the player closed the ad.
        if (response.StatusMessage != "") QZPopUpManager.Instance?.ShowNotice(ErrorMessages.GENERIC_ERROR_MESSAGE);
        // If the server refused the spin, the wheel is outdated. If only the response was lost, the same spin can be claimed again.
        if (response.Status == ErrorCode.PlayerClaimNoRewardsAvailable) Game.GetSpinner(force: true);
    }

    /// <summary>
    /// Shows the prize if the popup was closed before the response arrived. On the home and entry screens the wheel still turns first, elsewhere there is just
    /// a message.
    /// </summary>
    static void ShowPrizeAfterClosing(ISpinner spinner, ClaimSpinnerRewardReply? paid)
    {
        var front = UIManager.Instance?.GetTopScreen()?.id;
        bool isAtHome = front == ScreenId.HomeScreenId || front == ScreenId.MainEntryScreenId;
        if (isAtHome)
        {
            LuckySpinnerScreenScript.Open(spinner, paid);
            return;
        }
        ToastMessageHandler.ShowRewards(paid?.rewards ?? []);
        // Fetches the wheel for the next spin.
        Game.GetSpinner(force: true);
    }

    void SpinnerCallBack(bool isFetched)
    {
        if (isFetched && !mIsSpinning) Show();
    }

    void OnAdAvailable(AdFormatType format, string provider, bool isAvailable) => SetWatchAdButtonState();

    void SetWatchAdButtonState() => m_videoAdBtn.Interactable = !mIsSpinning && IsAdReady;

    void InitSpinnerItem(ISpinner spinner)
    {
        listSprite.Clear();
        // Pods count as pets, since a pet hatches from each.
        var outfitsAndPets = spinner.GetSpinnerItems().Where(item => item.GetGameElement?.Type is StoreItemType.Skin or StoreItemType.Pet or "pod");
        listSprite.AddRange(outfitsAndPets.Select(item => item.IconSprite).OfType<Sprite>());
        Stop(slideShowRoutine);
        imgSpinnerItem.Node.Active = listSprite.Count > 0;
        if (listSprite.Count > 0) slideShowRoutine = Run(GetRandomItem());
    }

    /// <summary>Shows the images one after the other in random order.</summary>
    IEnumerator GetRandomItem()
    {
        while (true)
        {
            // With several images, the same one never comes twice in a row.
            int step = listSprite.Count > 1 ? App.Random.Next(1, listSprite.Count) : 0;
            iCurrIndex = (iCurrIndex + step) % listSprite.Count;
            imgSpinnerItem.Sprite = listSprite[iCurrIndex];
            imgSpinnerItem.Node.Scale = Vector2.Zero;
            yield return imgSpinnerItem.Node.ScaleTo(1, 1, kScaleTime).With(Ease.OutBack);
            yield return Wait.Seconds(kSlideDuration);
            yield return imgSpinnerItem.Node.ScaleTo(0, 0, kScaleTime);
        }
    }
}
