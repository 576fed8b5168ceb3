using System.Collections;
using Api;
using Client;
using QZ.Core;
using static Client.QZ_UI_Screen_Strings;

namespace QZ_UIScreens;

/// <summary>Turns the daily wheel to the prize that has been paid already, and goes back to the popup for more.</summary>
public sealed class LuckySpinnerScreenScript : PrizeScreen
{
    const int kMostPieces = 24;
    const string kSpinner = "ispinner", kDuplicates = "duplicateItems", kPaid = "paid";

    [Field] PickerWheel pickerWheel = null!;

    bool isHatchPod;
    IReadOnlyDictionary<string, Reward> duplicateItems = new Dictionary<string, Reward>();

    /// <param name="paid">Cards on the wheel become tokens of somebody, and those of a finished hero gold.</param>
    public static void Open(ISpinner spinner, ClaimSpinnerRewardReply? paid) =>
        UIManager.Instance.QueuePush(ScreenId.LuckySpinnerScreenId,
            new() { [kSpinner] = spinner, [kDuplicates] = paid?.duplicateItems, [kPaid] = paid?.rewards });

    public override void OnPush(Data data)
    {
        PushFinished();
        data.TryGet(kDuplicates, out IReadOnlyDictionary<string, Reward>? duplicates);
        duplicateItems = duplicates ?? duplicateItems;
        data.TryGet(kPaid, out List<Reward>? paid);
        if (!data.TryGet(kSpinner, out ISpinner? spinner) || spinner?.GetSpinnerItems() is not { Count: > 0 } items
            || items.FirstOrDefault(item => item.IsActualReward) is not { } won)
        {
            Close();
            return;
        }
        var prize = duplicateItems.Count == 0 && paid is [var only] ? only : won.reward;
        Run(SetUpAndStartSpinner(OnTheWheel(items), prize, won.Rarity));
        // new counts, for when the popup is back
        GameManager.GetInstance().GetSpinner(true);
    }

    /// <summary>What was won stays on, however many pieces there are.</summary>
    static List<SpinnerItem> OnTheWheel(IReadOnlyList<SpinnerItem> items) => [.. items.OrderByDescending(item => item.IsActualReward).Take(kMostPieces)];

    IEnumerator SetUpAndStartSpinner(List<SpinnerItem> items, Reward prize, string rarity)
    {
        yield return pickerWheel.Spin(items, null);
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
        isHatchPod = true;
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

    /// <summary>Who has no time to watch finds his pet at home.</summary>
    void HatchPod()
    {
        if (isHatchPod || Item is null || GameManager.GetInstance().PlayerPetManager is not { } pets || pets.GetPodData(Item.Id) is not { } pod) return;
        isHatchPod = true;
        pets.HatchPetPod(pod, _ => { });
    }
}
