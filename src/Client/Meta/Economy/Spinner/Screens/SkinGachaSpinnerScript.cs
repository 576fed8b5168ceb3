using System.Collections;
using Api;
using Client;
using static Client.QZ_UI_Screen_Strings;
using Rarity = Client.Rarity;

namespace QZ_UIScreens;

/// <summary>Shows the prize of a crate or an offer with outfits. For a crate, a wheel spins first.</summary>
/// <remarks>Unused: players see their rewards in <see cref="Quorrels.UI.Screens.CardOpeningScript"/>.</remarks>
public sealed class SkinGachaSpinnerScript : PrizeScreen
{
    const int kPieces = 24;

    [Field] OfferPickWheel pickerWheel = null!;
    [Field] Label spinHeaderTxt = null!;
    [Field] Label m_RewardCountTxt = null!;

    /// <summary>Button that covers the whole area around the prize.</summary>
    [Field] Button closeBtn_BG = null!;
    [Field] Node m_Coin = null!;
    [Field] Node m_Gem = null!;

    Reward rewadItem = null!;
    List<Reward> unclaimRewardList = [];
    IReadOnlyDictionary<string, Reward> duplicateItems = new Dictionary<string, Reward>();
    Action<List<Reward>>? claimAction;

    static GameManager Game => GameManager.GetInstance();

    /// <summary>Id of the item that was won, also if the player already owned it and got something else instead.</summary>
    string ShownId => duplicateItems.Keys.FirstOrDefault() ?? rewadItem.ItemId;

    /// <param name="source">Id of the crate or the offer.</param>
    /// <param name="others">Rewards that are still to be shown. They are passed to the action when this screen closes.</param>
    public static void Open(string source, Reward reward, List<Reward> others, IReadOnlyDictionary<string, Reward> duplicateItems,
        Action<List<Reward>>? claimAction) =>
        UIManager.Instance.QueuePush(ScreenId.SkinGachaSpinnerId, new()
        {
            ["id"] = source,
            ["reward"] = reward,
            ["rewardList"] = others,
            ["duplicateItems"] = duplicateItems,
            ["ClaimAction"] = claimAction,
        });

    public override void OnSetup()
    {
        base.OnSetup();
        closeBtn_BG.Tapped += Close;
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        if (!data.TryGet("reward", out Reward? reward) || reward == null)
        {
            Close();
            return;
        }
        rewadItem = reward;
        if (data.TryGet("rewardList", out List<Reward>? others) && others != null) unclaimRewardList = others;
        if (data.TryGet("duplicateItems", out IReadOnlyDictionary<string, Reward>? duplicates) && duplicates != null) duplicateItems = duplicates;
        data.TryGet("ClaimAction", out claimAction);
        m_RewardCountTxt.Text = unclaimRewardList.Count > 0 ? ScriptLocalization.Format("Rewards Remaining {0}", unclaimRewardList.Count) : "";
        data.TryGet("id", out string? source);
        var crate = Game.CrateManager?.GetCrate(source ?? "");
        string? title = crate?.Name ?? Game.GameOfferManager?.GetOfferPack(source ?? "").Title;
        spinHeaderTxt.Text = ScriptLocalization.Get(title).ToUpperInvariant();
        spinHeaderTxt.Node.Parent!.Active = spinHeaderTxt.Text != "";
        Run(SetUpAndStartSpinner(crate));
    }

    IEnumerator SetUpAndStartSpinner(CrateData? crate)
    {
        var items = crate == null ? [] : GetRewardList(crate);
        bool hasWheel = items.Count > 1;
        if (hasWheel) yield return pickerWheel.Spin(items, ShownId, rewadItem.Quantity, onSpinEndEvent: null);
        // If the player already owned the item, the quantity of the reward is that of its replacement.
        var shown = new Reward { ItemId = ShownId, Quantity = duplicateItems.Count > 0 ? 1 : rewadItem.Quantity };
        yield return ShowRewardUI(shown, GameElementManager.GetGameElementById(ShownId)?.Rarity ?? Rarity.Common, hasSpun: hasWheel);
    }

    /// <summary>Items for the wheel: the prize, and random ones of the kinds that the crate contains.</summary>
    List<IGameItemDetail> GetRewardList(CrateData crate)
    {
        var pools = crate.ItemTypesInCrate
            .Select(type => CustomizationUtil.GetPartsInfo(type, includeDefault: false))
            // Items that were made for certain modes are left out.
            .Select(parts => parts.FindAll(part => part.EventModes.Count == 0))
            .Where(pool => pool.Count > 0)
            .ToList();
        var others = pools
            .SelectMany(pool => Util.Shuffle(pool).Take(kPieces / pools.Count))
            .Select(part => part.Id)
            .Where(id => id != ShownId)
            .Take(kPieces - 1);
        return [.. others.Append(ShownId).Select(id => Game.configData?.GetGameItemDetail(id)).OfType<IGameItemDetail>()];
    }

    protected override void UpdateButtonInfo()
    {
        ShowEquipButton();
        m_DuplicateConvertBtn.Node.Active = duplicateItems.Count > 0;
        ConvertCountTxt.Text = $"{GET} {rewadItem.Quantity}";
        m_Coin.Active = rewadItem.ItemId == StoreItemType.Coins;
        m_Gem.Active = rewadItem.ItemId == StoreItemType.Gem;
        // If more rewards follow, a tap beside the prize leads to them.
        closeBtn_BG.Node.Active = unclaimRewardList.Count > 0;
    }

    protected override void OnEquipButtonTap() => Wearing.PutOn(Item!, isWorn =>
    {
        if (!isWorn) ShowError();
        else if (this.IsAlive())
        {
            m_EquipBtn.Node.Active = false;
            mNext.Node.Active = closeBtn_BG.Node.Active = true;
        }
    });

    protected override void OnDuplicateConvertBtnTapped()
    {
        Game.GetSpinnerManager().ConvertReward(SpinnerType.Store, ShownId, response =>
        {
            if (response.IsSuccess) QZPopUpManager.Instance?.ShowGoodNews(ScriptLocalization.Get("Item Traded Successfully"));
            else ShowError();
        });
        Close();
    }

    protected override void Close()
    {
        UIManager.Instance.CloseScreenById(id.name);
        if (unclaimRewardList.Count > 0) claimAction?.Invoke(unclaimRewardList);
        else GameActionManager.OfferScreenAction.RefreshOfferPack?.Invoke();
        // The screen behind lists the player's items, which now include the prize.
        GameActionManager.FilterSearchAction.OnFilterChange?.Invoke();
    }
}
