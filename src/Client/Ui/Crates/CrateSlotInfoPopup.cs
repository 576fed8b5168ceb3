/*
 * Lets the player act on one crate slot. OnPush takes the slot and the callbacks from its data and
 * calls Init, which fills the pictures and texts and has ShowActions choose the buttons. A tap
 * then starts the unlocking, pays through the crate manager, which answers to OnPaid, or plays a
 * rewarded clip that shortens the wait. The _isPurchasing flag keeps these requests from
 * overlapping, and _isClosing lets Close do its work once per push.
 */
using Api;
using Client;
using Protocol;
using QZ_MiniTasks;

namespace Quorrels.UI;

/// <summary>What is in a crate, and the ways to open it: wait, or pay with keys or gems.</summary>
public sealed class CrateSlotInfoPopup : PopUp
{
    const string kClipItem = "IGB-ADSP";
    const int kRowPitch = 92, kTagHeight = 374, kRowGap = 14;
    const float kTagTime = 0.25f, kBlinkEvery = 3, kBlinkTime = 0.09f, kLook = 7;

    [Field] Image mLid = null!;
    [Field] Image mBase = null!;
    [Field] Node mEyes = null!;
    [Field] List<Node> mPupils = [];
    [Field] Label title = null!;
    [Field] Label crateCards = null!;
    [Field] Label crateCoins = null!;
    [Field] Button startUnlockButton = null!;
    [Field] Label mStartTime = null!;
    [Field] Button openWithResourceButton = null!;
    [Field] Button crateKeyUnlockButton = null!;
    [Field] Button m_speedUpAdButton = null!;
    [Field] Node unlockProgressRoot = null!;
    [Field] Label mTimeLeft = null!;
    [Field] Button closeBtn = null!;
    [Field] Button m_infoBtn = null!;
    [Field] Node m_infoPanel = null!;
    [Field] List<Panel> mChances = [];
    [Field] List<Label> mRarities = [];
    [Field] List<Label> m_rarityPercentage = [];

    IBattleCaseSlot _crate = null!;
    Action<IBattleCaseSlot>? callback;
    Action? _closedCallback;
    bool _isReminder, _isClosing, _isPurchasing, _isClipRefused;
    float mNextBlink;

    static CrateManager Crates => GameManager.GetInstance().CrateManager!;

    /// <summary>
    /// Just a stored boolean true counts as free; missing CustomData, a missing key or a value of
    /// another type gives false.
    /// </summary>
    bool IsFree => _crate.CustomData?.GetValueOrDefault("isFree") is true;

    public override void OnSetup()
    {
        closeBtn.Tapped += Close;
        // The panel's scale doubles as its open state: below half size a tap opens it, otherwise a
        // tap closes it, even in the middle of the animation.
        m_infoBtn.Tapped += () => ShowChances(m_infoPanel.Scale.X < 0.5f);
        startUnlockButton.Tapped += () => StartUnlock().Forget();
        openWithResourceButton.Tapped += OpenWithGems;
        crateKeyUnlockButton.Tapped += OpenWithKey;
        m_speedUpAdButton.Tapped += ShortenWithClip;
    }

    /// <summary>
    /// The order matters: Init comes last because it picks the title by _isReminder and the clip
    /// button by _isClipRefused. The flags are reset so that nothing from an earlier push carries
    /// over.
    /// </summary>
    public override void OnPush(Data data)
    {
        PushFinished();
        data.TryGet("reminder", out _isReminder);
        _closedCallback = data.TryGet("closedCallback", out Action? closed) ? closed : null;
        callback = data.TryGet("callback", out Action<IBattleCaseSlot>? told) ? told : null;
        _isClosing = _isPurchasing = _isClipRefused = false;
        m_infoPanel.Scale = new(0);
        Init(data.Get<IBattleCaseSlot>("data")!);
    }

    public override void OnPop() => PopFinished();

    /// <summary>
    /// Also called by StartUnlock to redraw the popup for a free crate, so it must stay repeatable.
    /// A slot without Data gets empty picture names and counts of zero.
    /// </summary>
    public void Init(IBattleCaseSlot crate)
    {
        _crate = crate;
        var definition = crate.Data;
        string picture = definition?.Image ?? "";
        mLid.Sprite = IconManager.Instance.GetCrateSprite(picture, "top");
        mBase.Sprite = IconManager.Instance.GetCrateSprite(picture, "bottom");
        title.Text = ScriptLocalization.Get(_isReminder ? "Oops! You forgot to unlock a crate!" : definition?.Name).ToUpperInvariant();
        crateCards.Text = $"x{definition?.CardCount ?? 0}";
        crateCoins.Text = $"x{crate.CustomData?.GetValueOrDefault("gold") ?? 0}";
        ShowActions();
        ShowRarities(definition);
    }

    public void Close()
    {
        if (_isClosing) return;
        // Set before the callback runs, so a callback that leads back to Close does not run a
        // second time.
        _isClosing = true;
        _closedCallback?.Invoke();
        UIManager.Instance.CloseScreenById("CrateSlotInfoPopup");
    }

    protected override void OnEnabled() => BattleCaseSlotEvents.OnBattleCaseSlotReady += OnReady;

    protected override void OnDisabled() => BattleCaseSlotEvents.OnBattleCaseSlotReady -= OnReady;

    protected override void OnFrame()
    {
        // The pattern also covers the time before the first Init, when _crate is still null.
        if (_crate is { IsUnlockInProgress: true }) mTimeLeft.Text = Tarsel.Util.GetTimeDurationString(TimeSpan.FromSeconds(_crate.TimeRemaining), 3);
        Peek();
    }

    /// <summary>Somebody lives in there: he follows the pointer and blinks.</summary>
    void Peek()
    {
        var eyes = mEyes.Rect!.Box;
        var way = Pointer.Main.Position - new Vector2(eyes.X + eyes.Width / 2, eyes.Y + eyes.Height / 2);
        // The pupils move at most 7 units: a pointer 30 to the side and 40 down gives (4.2, 5.6).
        // Within one unit of the centre they rest in the middle, because normalizing a zero vector
        // would give NaN.
        var look = way.LengthSquared() > 1 ? Vector2.Normalize(way) * kLook : Vector2.Zero;
        foreach (var pupil in mPupils) pupil.Position = look;
        if (Clock.AppNow < mNextBlink) return;
        mNextBlink = (float)Clock.AppNow + kBlinkEvery;
        mEyes.ScaleTo(1, 0.1f, kBlinkTime).Loop(2, LoopKind.Back).InAppTime();
    }

    void ShowActions()
    {
        // An unlocking crate never offers the start button, whatever CanUnlock says. This method
        // sets each button afresh, so call it again after any change to the slot.
        bool unlocks = _crate.IsUnlockInProgress, canStart = _crate.CanUnlock && !unlocks;
        int gems = _crate.SpeedUpCostInGems, keys = Crates.GetOwnedCrateKeys(_crate.Data);
        startUnlockButton.Node.Active = canStart;
        mStartTime.Text = Tarsel.Util.GetLongTimeDurationString(TimeSpan.FromSeconds(_crate.Duration));
        unlockProgressRoot.Active = unlocks;
        long saved = GameElementManager.GetGameElementById(kClipItem)?.Value ?? 0;
        // The clip button needs a running countdown, a crate that is not free, no failed clip
        // since the push and a video that is ready to play.
        m_speedUpAdButton.Node.Active = unlocks && !IsFree && !_isClipRefused && AdManager.GetInstance().IsAdAvailable(AdFormatType.Video);
        m_speedUpAdButton.Text = $"-{Tarsel.Util.GetShortTimeDurationString(TimeSpan.FromSeconds(saved))}";
        // The test for more than zero keys keeps the button hidden from a player without keys even
        // if KeysFor returns 0.
        bool hasKeys = !unlocks && keys > 0 && keys >= BattleCaseSlotService.KeysFor(_crate);
        crateKeyUnlockButton.Node.Active = hasKeys;
        crateKeyUnlockButton.Text = $"{keys}";
        // Gems are left out when the crate can be started and is free or payable with keys. At a
        // cost of 12 gems, a startable crate with enough keys hides this button, while the same
        // crate shows it once its countdown runs, because canStart is then false.
        openWithResourceButton.Node.Active = gems > 0 && !(canStart && (hasKeys || IsFree));
        openWithResourceButton.Text = IsFree ? ScriptLocalization.Get("FREE") : $"{ScriptLocalization.Get("OPEN")}  {gems}";
        openWithResourceButton.Icon = IsFree ? null : Content.Get<Sprite>("gem");
        // while another crate has the clock, paying is the only thing to press
        openWithResourceButton.Style = canStart ? "secondary" : "primary";
    }

    void ShowRarities(CrateData? definition)
    {
        var shares = definition?.ItemDistribution.ToArray() ?? [];
        // Tags sit 92 apart until they no longer fit into 374: four shares would allow 93.5 and
        // stay at 92, while five are squeezed to 74.8, with tags 60.8 high after the gap.
        float pitch = Math.Min(kRowPitch, kTagHeight / (float)Math.Max(1, shares.Length));
        // Surplus tags are hidden, and shares beyond the number of tags are not shown. The lists
        // mRarities and m_rarityPercentage need an entry for each tag in use, because all three
        // share the index.
        for (int i = 0; i < mChances.Count; i++)
        {
            mChances[i].Node.Active = i < shares.Length;
            if (i >= shares.Length) continue;
            (mChances[i].Rect.Position, mChances[i].Rect.SizeDelta) = (new(0, -i * pitch), new(mChances[i].Rect.SizeDelta.X, pitch - kRowGap));
            mChances[i].Style = $"chance-{shares[i].Key}";
            mRarities[i].Text = ScriptLocalization.Get(shares[i].Key).ToUpperInvariant();
            // Distribution is a fraction of one: 0.125 is shown as 12.5 percent, and 0.5 as 50
            // without a trailing zero.
            m_rarityPercentage[i].Text = $"{Math.Round((decimal)shares[i].Value.Distribution * 100, 1):0.#}%";
        }
    }

    void ShowChances(bool shown)
    {
        m_infoPanel.ScaleTo(shown ? 1 : 0, shown ? 1 : 0, kTagTime).With(shown ? Ease.OutBack : Ease.InQuad);
        m_infoPanel.Angle = shown ? 24 : 0;
        if (shown) m_infoPanel.TurnTo(0, kTagTime * 2).With(Ease.OutBack);
    }

    async Task StartUnlock()
    {
        if (_isPurchasing || !QZ_UtilityClass.CheckForInternetOrShowAlert()) return;
        _isPurchasing = true;
        // Read before the await, so the choice at the end follows what the player saw when
        // tapping.
        bool isFree = IsFree;
        bool started = await Crates.UnlockCrateSlot(_crate);
        _isPurchasing = false;
        // The popup may have been closed while the request ran; then neither the alert nor a
        // second Close is wanted.
        if (_isClosing) return;
        if (!started)
        {
            QZPopUpManager.Instance?.ShowDefaultAlertDialog(ScriptLocalization.Get("Crate Unlock Failed"), onClickOfPosBtn: () => { }, posBtnText: ScriptLocalization.Get("OK"));
            return;
        }
        Crates.SyncCrateSlots();
        callback?.Invoke(_crate);
        // A free crate keeps the popup open: now that it unlocks, canStart is false and the gem
        // button, labelled as free, can appear.
        if (isFree) Init(_crate);
        else Close();
    }

    void OpenWithKey()
    {
        if (_isPurchasing || !QZ_UtilityClass.CheckForInternetOrShowAlert()) return;
        _isPurchasing = true;
        Crates.PurchaseCrateKey(_crate, OnPaid);
    }

    void OpenWithGems()
    {
        if (!QZ_UtilityClass.CheckForInternetOrShowAlert()) return;
        // A free crate skips the question, since there are no gems to confirm.
        if (IsFree) Buy();
        else
            QZPopUpManager.Instance?.ShowDefaultAlertDialog(ScriptLocalization.Get("Do you want to open this crate with gems?"),
                onClickOfPosBtn: Buy, posBtnText: ScriptLocalization.Get("YES"), onClickOfNegBtn: () => { }, negBtnText: ScriptLocalization.Get("NO"));

        void Buy()
        {
            // Checked here and not at the tap, because the dialog's answer comes later and another
            // request may have started meanwhile.
            if (_isPurchasing) return;
            _isPurchasing = true;
            Crates.PurchaseSpeedUp(_crate, OnPaid);
        }
    }

    /// <summary>A clip takes some of the waiting away, a few times for each crate.</summary>
    void ShortenWithClip()
    {
        if (_isPurchasing || !QZ_UtilityClass.CheckForInternetOrShowAlert()) return;
        _isPurchasing = true;
        AdManager.GetInstance().ShowRewardedVideoAdAfterRegisterRequest(new WatchAdRequestArgs
        {
            placementId = AdPlacementIds.CrateSpeedUp,
            escrowPlacementId = $"{AdPlacementIds.CrateSpeedUp}#{_crate.SlotIndex}",
            callback = response =>
            {
                _isPurchasing = false;
                // After a failed clip, ShowActions hides the clip button until the next push
                // resets the flag.
                _isClipRefused = response.adStatus == AdStatus.FAILED;
                Crates.SyncCrateSlots();
                // The clip may outlast the popup. The slots are synchronised before this check, so
                // that happens even when there is nothing left to redraw.
                if (_isClosing || !this.IsAlive()) return;
                if (_crate.CanClaim) OnReady(_crate);
                else ShowActions();
            },
        });
    }

    /// <summary>
    /// Shared end of key and gem purchases. It releases _isPurchasing first, whatever the result,
    /// so the player can try again; a lack of currency leads to an offer to visit the store.
    /// </summary>
    void OnPaid(ClaimResponse response)
    {
        _isPurchasing = false;
        if (response.IsSuccess)
        {
            Crates.SyncCrateSlots();
            callback?.Invoke(_crate);
            Close();
        }
        else if (response.Status.Code == ErrorCode.PurchaseMakePurchaseInsufficientCurrency)
        {
            QZPopUpManager.Instance?.ShowDefaultAlertDialog(ScriptLocalization.Get("NOT_ENOUGH_GEMS"),
                onClickOfPosBtn: () => QZPopUpManager.Instance?.ShowStorePopup("gem", null), posBtnText: ScriptLocalization.Get("YES"), onClickOfNegBtn: () => { }, negBtnText: ScriptLocalization.Get("NO"));
        }
    }

    void OnReady(IBattleCaseSlot slot)
    {
        // The event may concern another slot, and this one may already be closing. Without the
        // second check the callback could be told about the same crate twice.
        if (slot != _crate || _isClosing) return;
        callback?.Invoke(slot);
        Close();
    }
}
