using Client;
using QZ_MiniTasks;
using Quorrels.UI.Screens;
using Tarsel.Analytics;

namespace Quorrels.UI;

/// <summary>The player's row of crate slots, which updates itself. A tap shows details of the crate, or opens it if it is ready.</summary>
public sealed class CrateSlotsView : Component
{
    const int kNoSlot = -1, kGemUnlockStep = (int)CrateTutorialSteps.CrateGemUnlockHint;

    [Field] CrateListView m_crateListView = null!;
    [Field] int numEmptySlots = 4;
    [Field] Node? crateUnlockReminder;
    [Field] Label? crateUnlockReminderText;

    CrateFetchResponse<IReadOnlyList<IBattleCaseSlot>>? fetchResponse;
    List<CrateRowData> data = [];
    Action<bool>? _crateClaimedCallback, _crateResetCallback;
    Action? _onTimerEnded, _crateRevealCloseCallback;
    IBattleCaseSlot? _newCrate;
    int _excludeSlot = kNoSlot;
    bool mShowsNextCrates, _hideInfo, _isClaiming, isCrateSlotFull = true;

    static GameManager Game => GameManager.GetInstance();
    static CrateManager? Crates => Game.CrateManager;
    static CrateTutorial? Tutorial => CrateTutorial.Instance;

    /// <summary>The crates in the slots, followed by those that come after the next reset. Empty if they couldn't be fetched.</summary>
    IReadOnlyList<IBattleCaseSlot> Slots => fetchResponse is { IsSuccess: true, Response: { } slots } ? slots : [];

    /// <param name="showNextCrates">True to show the crates that come after the next reset instead of those in the slots.</param>
    /// <param name="hideInfo">True to show only the images and to ignore taps.</param>
    /// <param name="excludeSlot">Slot that is shown as empty until its new crate has landed there.</param>
    public Task Init(bool showNextCrates = false, Action<bool>? crateClaimedCallback = null,
        Action<bool>? crateResetCallback = null, Action? onTimerEnded = null,
        bool hideInfo = false, int excludeSlot = kNoSlot, Action? crateRevealCloseCallback = null)
    {
        mShowsNextCrates = showNextCrates;
        _crateClaimedCallback = crateClaimedCallback;
        _crateResetCallback = crateResetCallback;
        _onTimerEnded = onTimerEnded;
        _hideInfo = hideInfo;
        _excludeSlot = excludeSlot;
        _crateRevealCloseCallback = crateRevealCloseCallback;
        return Load();
    }

    /// <summary>Whether no slot is free. Also true if the slots couldn't be fetched.</summary>
    public bool IsCratSlotsFull() => isCrateSlotFull;
    public bool AllAvailableCratesClaimed() => !data.Exists(row => row.Crate is { CanClaim: true });

    /// <summary>The slot into which the new crate flies, and which is still shown as empty; null if there is no new crate.</summary>
    public Node? GetNextCrateObject() => _newCrate is null ? null : m_crateListView.GetSlotItem(_newCrate.SlotIndex);

    /// <summary>The crates that come after the next reset; null if there are none.</summary>
    public List<IBattleCaseSlot>? GetNextCratesAfterReset()
    {
        if (fetchResponse is null) return null;
        var nextCrates = Slots.Skip(fetchResponse.NumSlots).ToList();
        return nextCrates.Count > 0 ? nextCrates : null;
    }

    /// <summary>
    /// Opens all crates that are ready, each after the player has seen the contents of the one before. Stops if one can't be opened, or if the player leaves
    /// for an upgrade.
    /// </summary>
    /// <returns>True if at least one crate was ready.</returns>
    public async Task<bool> ClaimAvailableCrates()
    {
        var ready = data.Select(row => row.Crate).OfType<IBattleCaseSlot>().Where(crate => crate.CanClaim).ToList();
        foreach (var crate in ready)
        {
            var seen = new TaskCompletionSource<bool>();
            bool isOpened = await ClaimCrate(crate, seen.SetResult).For(this);
            if (!isOpened) break;
            bool goesOn = await seen.Task.For(this);
            if (!goesOn) break;
        }
        return ready.Count > 0;
    }

    /// <summary>Presents a new crate, which then moves into its slot.</summary>
    public async Task ShowCrateReveal(IBattleCaseSlot crate)
    {
        _excludeSlot = crate.SlotIndex;
        Reload();
        await CrateSlotRevealPopup.Open(crate, OnCrateRevealClosed, m_crateListView.GetSlotItem(crate.SlotIndex));
        // If the popup was closed before the crate had landed, its slot is still shown as empty.
        if (_excludeSlot == crate.SlotIndex) OnCrateRevealClosed(crate);
    }

    /// <summary>Reminds the player of the crate with the shortest wait.</summary>
    public void showReminder(Action? reminderClosedCallback)
    {
        if (Slots.Where(slot => slot.Data != null).MinBy(slot => slot.Duration) is not { } crate) return;
        CrateSlotInfoPopup.Open(crate, CrateTapCallback, reminds: true, reminderClosedCallback);
        Game.ProfileManager.CrateReminderCount++;
        Tutorial?.ShowCrateReminder(show: false);
    }

    public void OnResetTimerBtnTap()
    {
        if (Crates is not { } crates || !QZ_UtilityClass.CheckForInternetOrShowAlert()) return;
        UIManager.Instance.PushLoadingScreen(isScene: false);
        crates.PurchaseCrateResetTimer(GameElementCurrencyType.Gem, OnResetTimerPurchase);
    }

    protected override void OnEnabled()
    {
        if (Crates != null) Crates.SlotsChanged += Reload;
        Reload();
    }

    protected override void OnDisabled()
    {
        if (Crates != null) Crates.SlotsChanged -= Reload;
    }

    void Reload() => Load().Forget();

    async Task Load()
    {
        fetchResponse = Crates is { } crates ? await crates.FetchCrateSlots().For(this) : null;
        var slots = Slots;
        int slotCount = fetchResponse?.NumSlots ?? 0;
        var (first, end) = IndicesToShow(slots.Count, slotCount);
        isCrateSlotFull = slots.Take(slotCount).All(slot => slot.Data != null);
        _newCrate = slots.FirstOrDefault(slot => slot.SlotIndex == _excludeSlot && slot.Data != null);
        data = [];
        for (int index = first; index < end; index++)
        {
            var crate = index == _excludeSlot ? null : slots.ElementAtOrDefault(index);
            data.Add(new CrateRowData { slotIndex = index, Crate = crate });
        }
        m_crateListView.Init(data, OnTimerEnd, OnCrateTap, _hideInfo);
        ShowReminderBadge();
    }

    /// <param name="fetchedCount">Number of all fetched entries: the slots, even free ones, and the crates that come after the next reset.</param>
    (int First, int End) IndicesToShow(int fetchedCount, int slotCount)
    {
        if (fetchedCount == 0) return (0, numEmptySlots);
        return mShowsNextCrates ? (slotCount, fetchedCount) : (0, slotCount);
    }

    /// <summary>Shows the number of locked crates, unless one is being unlocked or ready, or the tutorial points at them.</summary>
    void ShowReminderBadge()
    {
        if (crateUnlockReminder is null || crateUnlockReminderText is null) return;
        int waiting = data.Count(row => row.Crate is { CanUnlock: true });
        crateUnlockReminder.Active = waiting > 0 && Crates?.GetCrateSlotToUnlock() != null && !Game.CanCrateFTUEPlay(checkCrate: true);
        crateUnlockReminderText.Text = $"{waiting} {ScriptLocalization.Get(waiting > 1 ? "CRATES" : "CRATE")}";
    }

    void OnCrateTap(CrateRowItem rowItem)
    {
        if (rowItem.Crate is not { } crate || !QZ_UtilityClass.CheckForInternetOrShowAlert()) return;
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ClickDefault);
        // An available PlayerCrateSlot can be both unlocked and claimed, since it has no waiting time. The popup below shows its details first.
        if (crate is { CanClaim: true, CanUnlock: false })
        {
            ClaimCrate(crate).Forget();
            return;
        }
        string screen = UIManager.Instance.GetTopScreen()?.id.name ?? "";
        CrateSlotInfoPopup.Open(crate, CrateTapCallback);
        GameAnalyticsEventTracker.Instance.LogUIInteractionEvent("Click", screen, "Crate_Slot", screen + "_UI");
    }

    /// <summary>Called when the popup has changed the state of a crate. A crate that is ready is opened at once.</summary>
    void CrateTapCallback(IBattleCaseSlot crate)
    {
        if (crate.CanClaim) ClaimCrate(crate).Forget();
        else ShowOpeningHint();
    }

    /// <summary>Opens a crate and shows its contents. Returns false if it couldn't be opened.</summary>
    /// <param name="seen">Called when the screen with the contents has closed, with false if the player has left it for another screen.</param>
    async Task<bool> ClaimCrate(IBattleCaseSlot crate, Action<bool>? seen = null)
    {
        if (_isClaiming || Crates is not { } crates) return false;
        _isClaiming = true;
        // The slot is already empty when the response arrives.
        var opened = crate.Data;
        UIManager.Instance.PushLoadingScreen(isScene: false);
        var response = await crates.ClaimPlayerCrate(crate.ItemId, crate.SlotIndex);
        UIManager.Instance.PopLoadingScreen();
        _isClaiming = false;
        if (!response.IsSuccess)
        {
            ToastMessageHandler.ShowFailure();
            // The crate may have been opened and only the response lost, so the player's data is fetched again.
            VLSDKManager.Instance.GetPlayerGame(VLConstants.ClientGameId, VLSDKManager.PlayerId);
            return false;
        }
        CardOpeningScript.Open(response.Response?.ToList() ?? [], opened?.Image, opened?.Name, OnContentsClosed);
        return true;

        void OnContentsClosed(bool claim)
        {
            // Lets the caller continue, for example with the next crate, before this view's own callback and the tutorial.
            seen?.Invoke(claim);
            OnClaimCrateClose(claim);
        }
    }

    /// <param name="claim">False if the player has left the crate's contents for another screen. The crate is claimed in any case.</param>
    void OnClaimCrateClose(bool claim)
    {
        if (!this.IsAlive()) return;
        _crateClaimedCallback?.Invoke(claim);
        var profile = Game.ProfileManager;
        if (profile.CrateFTUECount < kGemUnlockStep || !Game.CanCrateFTUEPlay(checkCrate: false)) return;
        // The crate can also be opened without the button of this step, which would have advanced the tutorial.
        if (profile.CrateFTUECount == kGemUnlockStep) profile.CrateFTUECount++;
        if (Tutorial?.IsTutorialPlaying() == false) Tutorial.CheckCrateTutorial(shouldReset: true);
    }

    void OnTimerEnd()
    {
        Reload();
        _onTimerEnded?.Invoke();
        if (!_isClaiming) ShowOpeningHint();
    }

    static void ShowOpeningHint()
    {
        if (Tutorial is not { } tutorial || tutorial.IsTutorialPlaying()) return;
        if (Game.ProfileManager.CrateFTUECount > kGemUnlockStep || !Game.CanCrateFTUEPlay(checkCrate: false)) return;
        Game.ProfileManager.CrateFTUECount = kGemUnlockStep;
        tutorial.CheckCrateTutorial(shouldReset: true);
    }

    void OnCrateRevealClosed(IBattleCaseSlot crate)
    {
        if (!this.IsAlive()) return;
        _excludeSlot = kNoSlot;
        Reload();
        _crateRevealCloseCallback?.Invoke();
    }

    void OnResetTimerPurchase(PurchaseResponse response)
    {
        if (response.PurchaseStatus == PurchaseStatus.Started) return;
        UIManager.Instance.PopLoadingScreen();
        if (!this.IsAlive()) return;
        if (response.IsSuccess)
        {
            // From now on, the crates are shown with their details and can be tapped.
            _hideInfo = false;
            Reload();
        }
        // The owner of this view reports a success or missing gems. Other failures are explained here.
        if (response.IsSuccess || response.FailureReason == VLPurchaseFailureReason.InsufficientFunds) _crateResetCallback?.Invoke(response.IsSuccess);
        else PurchaseUIController.Explain(response, GameElementCurrencyType.Gem);
    }
}
