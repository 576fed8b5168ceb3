using Api;
using Client;

namespace Quorrels.UI;

/// <summary>The player's row of crates: a tap shows one, or opens it if its time has come.</summary>
public sealed class CrateSlotsView : Component
{
    const int numEmptySlots = 4;

    [Field] Template m_rowCellViewTemplate = null!;
    [Field] Node m_rowParent = null!;
    [Field] Node? crateUnlockReminder;
    [Field] Label? crateUnlockReminderText;

    readonly List<CrateRowItem> rowItems = [];
    bool _isClaiming;

    static CrateManager? Crates => GameManager.GetInstance().CrateManager;

    /// <summary>A place that looks free until its new crate has landed there; -1: none.</summary>
    public int ExcludedSlot
    {
        get;
        set
        {
            field = value;
            Reload();
        }
    } = -1;

    /// <summary>Told when the cards of an opened crate have been looked at.</summary>
    public Action<bool>? CrateClaimed { get; set; }

    /// <summary>Where the crate of that slot stands.</summary>
    public Node GetSlotItem(int index) => rowItems[index].Node;

    protected override void OnEnabled()
    {
        if (Crates != null) Crates.SlotsChanged += Reload;
        BattleCaseSlotEvents.OnBattleCaseSlotReady += OnReady;
        Reload();
    }

    protected override void OnDisabled()
    {
        if (Crates != null) Crates.SlotsChanged -= Reload;
        BattleCaseSlotEvents.OnBattleCaseSlotReady -= OnReady;
    }

    public void Reload()
    {
        var slots = Crates?.GetCachedCrateSlots() ?? [];
        int count = slots.Count > 0 ? slots.Count : numEmptySlots;
        while (rowItems.Count < count)
        {
            var cell = m_rowCellViewTemplate.Make(m_rowParent).Get<CrateRowItem>()!;
            cell.OnRowClick = OnCrateTap;
            rowItems.Add(cell);
        }
        for (int i = 0; i < rowItems.Count; i++) rowItems[i].SetCrateUI(i < slots.Count && i != ExcludedSlot ? slots[i] : null);
        ShowReminder(slots);
    }

    /// <summary>Opens every crate that is ready, one show after the other.</summary>
    public async Task<bool> ClaimAvailableCrates()
    {
        bool any = false;
        foreach (var slot in Crates?.GetCachedCrateSlots().Where(slot => slot.CanClaim).ToArray() ?? [])
        {
            any = true;
            await ClaimCrate(slot);
        }
        return any;
    }

    void OnReady(IBattleCaseSlot slot) => Reload();

    void OnCrateTap(CrateRowItem item)
    {
        if (item.Crate is not { } crate || !QZ_UtilityClass.CheckForInternetOrShowAlert()) return;
        if (crate.CanClaim)
        {
            ClaimCrate(crate).Forget();
            return;
        }
        var data = new PopUp.Data();
        data.Add("data", crate);
        data.Add("callback", (Action<IBattleCaseSlot>)CrateTapCallback);
        UIManager.Instance.QueuePush(ScreenId.CrateSlotInfoPopup, data);
    }

    /// <summary>The popup did something with it: what has become ready is opened at once.</summary>
    void CrateTapCallback(IBattleCaseSlot crate)
    {
        if (crate.CanClaim) ClaimCrate(crate).Forget();
    }

    async Task<bool> ClaimCrate(IBattleCaseSlot crate)
    {
        if (_isClaiming || Crates == null) return false;
        _isClaiming = true;
        try
        {
            // the slot is empty when the answer is here
            var (image, name) = (crate.Data?.Image, crate.Data?.Name);
            var response = await Crates.ClaimPlayerCrate(crate.ItemId, crate.SlotIndex);
            if (!response.IsSuccess)
            {
                Log.Write($"The crate stays shut: {response.ResponseStatus}");
                return false;
            }
            Crates.SyncCrateSlots();
            var data = new PopUp.Data();
            data.Add("crate", image);
            data.Add("name", name);
            data.Add("rewardList", response.Response?.ToList() ?? []);
            data.Add("callback", CrateClaimed);
            data.Add("preScreen", true);
            UIManager.Instance.QueuePush(ScreenId.CardOpeningScreenId, data);
            return true;
        }
        finally
        {
            _isClaiming = false;
        }
    }

    void ShowReminder(IReadOnlyList<IBattleCaseSlot> slots)
    {
        if (crateUnlockReminder == null) return;
        int waiting = slots.Count(slot => slot.CanUnlock);
        crateUnlockReminder.Active = waiting > 0 && Crates?.GetCrateSlotToUnlock() != null;
        if (crateUnlockReminderText != null) crateUnlockReminderText.Text = $"{waiting} {ScriptLocalization.Get(waiting > 1 ? "CRATES" : "CRATE")}";
    }
}
