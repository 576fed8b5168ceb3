using System.Collections;
using Api;
using Client;
using QZ.Core;
using static Client.QZ_UI_Screen_Strings;

namespace QZ_UIScreens;

/// <summary>
/// Spins the daily wheel and shows the prize, which the player has already received. Closing the screen leads back to the popup with the wheel.
/// </summary>
public sealed class LuckySpinnerScreenScript : PrizeScreen
{
    const int kMaxPieces = 24;
    const string kSpinner = "ispinner", kDuplicates = "duplicateItems", kPaid = "paid";

    [Field] PickerWheel pickerWheel = null!;

    /// <summary>True once the won pod hatches, because the player has pressed the button or closed the screen.</summary>
    bool isHatchPod;
    IReadOnlyDictionary<string, Reward> duplicateItems = new Dictionary<string, Reward>();

    /// <summary>The pod that the player has won; null for other prizes.</summary>
    PodData? WonPod => Item is null ? null : GameManager.GetInstance().PlayerPetManager?.GetPodData(Item.Id);

    /// <param name="paid">The received rewards. For cards on the wheel these are tokens of a hero, gold or both.</param>
    public static void Open(ISpinner spinner, ClaimSpinnerRewardReply? paid) =>
        UIManager.Instance.QueuePush(ScreenId.LuckySpinnerScreenId,
            new() { [kSpinner] = spinner, [kDuplicates] = paid?.duplicateItems, [kPaid] = paid?.rewards });

    public override void OnPush(Data data)
    {
        PushFinished();
        data.TryGet(kDuplicates, out IReadOnlyDictionary<string, Reward>? duplicates);
        if (duplicates != null) duplicateItems = duplicates;
        data.TryGet(kPaid, out List<Reward>? paid);
        data.TryGet(kSpinner, out ISpinner? spinner);
        var items = spinner?.GetSpinnerItems() ?? [];
        var won = items.FirstOrDefault(item => item.IsActualReward);
        if (won is null)
        {
            Close();
            return;
        }
        var prize = won.reward;
        // Cards on the wheel are paid as tokens or gold. If that is a single reward, it is shown in their place.
        // For an item that the player already owned, the item itself is shown, not what replaced it.
        if (duplicateItems.Count == 0 && paid is [var only]) prize = only;
        Run(SetUpAndStartSpinner(PiecesToShow(items), prize, won.Rarity));
        // Fetches the wheel for the next spin. LuckySpinnerPopUp shows it once this screen is closed.
        GameManager.GetInstance().GetSpinner(force: true);
    }

    /// <summary>The pieces to show. If there are too many, some are left out, but never the prize.</summary>
    static List<SpinnerItem> PiecesToShow(IReadOnlyList<SpinnerItem> items) => [.. items.OrderByDescending(item => item.IsActualReward).Take(kMaxPieces)];

    IEnumerator SetUpAndStartSpinner(List<SpinnerItem> items, Reward prize, string rarity)
    {
        yield return pickerWheel.Spin(items, onSpinEndEvent: null);
        yield return ShowRewardUI(prize, rarity, hasSpun: true);
    }

    protected override void UpdateButtonInfo()
    {
        ShowEquipButton();
        m_DuplicateConvertBtn.Node.Active = Item != null && duplicateItems.ContainsKey(Item.Id);
        if (m_DuplicateConvertBtn.Node.Active) ConvertCountTxt.Text = $"{GET} {duplicateItems[Item!.Id].Quantity}";
    }

    protected override void OnEquipButtonTap()
    {
        // PutOn hatches a pod, and equips other prizes.
        isHatchPod = WonPod != null;
        Wearing.PutOn(Item!, isWorn =>
        {
            if (!isWorn) ShowError();
        });
        Close();
    }

    protected override void OnDuplicateConvertBtnTapped()
    {
        GameManager.GetInstance().GetSpinnerManager().ConvertReward(SpinnerType.Dailyspin, Item!.Id, response =>
        {
            if (!response.IsSuccess) ShowError();
        });
        Close();
    }

    protected override void Close()
    {
        HatchPod();
        UIManager.Instance.CloseScreenById(id.name);
        QZPopUpManager.Instance?.ShowSpinPopup();
    }

    /// <summary>Called when the screen closes. Hatches a pod that the player has won, unless they have already done so with the button.</summary>
    void HatchPod()
    {
        if (isHatchPod || WonPod is not { } pod) return;
        isHatchPod = true;
        GameManager.GetInstance().PlayerPetManager!.HatchPetPod(pod, _ => { });
    }
}
