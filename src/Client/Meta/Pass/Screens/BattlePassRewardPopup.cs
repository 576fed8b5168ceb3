using System.Collections;
using Api;
using Client;
using QZ_MiniTasks;

namespace Quorrels.UI.Screens;

/// <summary>A new level of the pass: what it gives, and what the golden side would have given so far.</summary>
public sealed class BattlePassRewardPopup : PopUp
{
    const float kBetween = 0.08f, kBeforeButtons = 1;
    const int kOnTop = 2;

    /// <summary>How large one, two, three and more stand on the trolley.</summary>
    static readonly float[] sScales = [1.95f, 1.8f, 1.4f, 1.05f];

    [Field] Label m_headerTxt = null!;
    [Field] Label m_levelTxt = null!;
    [Field] BattlePassEndReward m_freeRewardList = null!;
    [Field] List<BattlePassEndReward> m_paidRewardList = [];
    [Field] Node mRow = null!;
    [Field] Button m_btn_ok = null!;
    [Field] CustomButtonView m_btn_active_op2 = null!;

    static IBattlePassManager Passes => GameManager.GetInstance().BattlePassManager;

    /// <summary>The best first: outfits and heroes, then crates, cards, what helps, and money; last what the player has already.</summary>
    public static List<Reward> BestOf(IEnumerable<Reward> rewards) =>
    [
        .. rewards.GroupBy(reward => reward.ItemId).Select(same => new Reward { ItemId = same.Key, Quantity = same.Sum(reward => reward.Quantity) })
            .OrderBy(RankOf),
    ];

    /// <summary>
    /// Whether the pass stands at another level than the player was last told, and no lesson is under way. Who has the golden pass needs no look at it.
    /// </summary>
    public static bool CheckForNewLevel()
    {
        var game = GameManager.GetInstance();
        if (game.ShowMissionAutoClaim() && Passes.Current is { HasEnded: false } && !game.CanCrateFTUEPlay(false))
            return !Passes.IsGoldPassUser && Passes.BattlePassLevel != game.ProfileManager.LastBattlePassLevel && !HasTaken(Passes.BattlePassLevel);
        // the next season begins with its first level
        game.ProfileManager.LastBattlePassLevel = 0;
        return false;
    }

    /// <summary>He has been in the pass, and needs no telling what lies there.</summary>
    static bool HasTaken(int level) => Passes.Current!.BattlePassStats.BattlePassFreeClaimedLevel >= level;

    /// <summary>How to tell of a level that was not reached in a match; null if there is none. Everybody begins with the first.</summary>
    public static Action? WhenDue() => Passes.BattlePassLevel > 1 && CheckForNewLevel() ? () => Open().Forget() : null;

    public static Task Open()
    {
        OnTold();
        return UIManager.Instance.Show(ScreenId.BattlePassEndRewardScreenId);
    }

    /// <summary>The player knows how far he has come.</summary>
    public static void OnTold() => GameManager.GetInstance().ProfileManager.LastBattlePassLevel = Passes.BattlePassLevel;

    /// <summary>It tells what the player has won.</summary>
    public override bool WantsQuiet => true;

    public override void OnSetup() => m_btn_ok.Tapped += OnOKButtonTapped;

    public override void OnPush(Data data)
    {
        PushFinished();
        if (Passes.Current is not { } pass)
        {
            Close();
            return;
        }
        int level = Passes.BattlePassLevel;
        m_headerTxt.Text = ScriptLocalization.Format("TIER {0} UNLOCKED!", level);
        m_levelTxt.Text = $"{level}";
        QZ_SoundManager.Instance.PlayAudioClip("Hero_Reveal");
        var free = pass.GetRewardDetails(level, BattlePassTierType.FREE);
        m_freeRewardList.Node.Active = free != null;
        if (free != null) m_freeRewardList.Show(free.LevelReward.ToReward());
        var golden = pass.LevelDetails.Take(level).Select(details => details.GetRewardDetails(BattlePassTierType.GOLDEN))
            .OfType<BattlePassRewardDetails>();
        SetPassOffer().Forget();
        Run(Present(BestOf(golden.Select(details => details.LevelReward.ToReward()))));
    }

    /// <summary>Either the pass is sold right here, at the price that the button names, or its own popup sells it.</summary>
    async Task SetPassOffer()
    {
        m_btn_active_op2.ShowBtnIcon(false);
        m_btn_active_op2.Init(ScriptLocalization.Get("BUY PASS"), AudioClipHandler.ClickDefault, () => ShowBattlePassPopup().Forget());
        if (!GameSettingsManager.ConfigDetails.BattlePassDirectPurchase) return;
        if (await PumblePassPopup.FetchPremierPassStoreItem().For(this) is { Exists: true } premierPassItem)
            PumblePassPopup.SetOfferPrice(m_btn_active_op2, premierPassItem, "BattlePassReward_Screen", Close);
    }

    public override void OnPop() => PopFinished();

    IEnumerator Present(List<Reward> rewards)
    {
        m_btn_ok.Node.Active = m_btn_active_op2.Node.Active = false;
        foreach (var tile in m_paidRewardList) tile.Node.Active = false;
        yield return Wait.Seconds(0.4f);
        // the best lie on top, but nothing floats, and a few stand in the middle
        int below = m_paidRewardList.Count - kOnTop;
        var places = rewards.Count > below ? m_paidRewardList : m_paidRewardList[(kOnTop + (below - rewards.Count) / 2)..];
        mRow.Scale = new(rewards.Count > below ? 1 : sScales[Math.Clamp(rewards.Count, 1, sScales.Length) - 1]);
        // each has its room from the start, so that none moves for the next
        foreach (var (tile, _) in places.Zip(rewards)) (tile.Node.Active, tile.Node.Scale) = (true, default);
        foreach (var (tile, reward) in places.Zip(rewards))
        {
            tile.Show(reward, isLocked: !Passes.IsGoldPassUser);
            tile.Node.Scale = new(1.6f);
            tile.Node.ScaleTo(1, 1, 0.15f);
            QZ_SoundManager.Instance.PlayBeside("Card_Stack");
            yield return Wait.Seconds(kBetween);
        }
        yield return Wait.Seconds(kBeforeButtons);
        m_btn_ok.Node.Active = true;
        m_btn_active_op2.Node.Active = !Passes.IsGoldPassUser;
    }

    void OnOKButtonTapped() => QZ_UtilityClass.ShowScaleDownAnimOnBtnClick(m_btn_ok.Node, AudioClipHandler.ClickDefault, Close);

    static int RankOf(Reward reward) => reward.ItemId switch
    {
        GameElementCurrencyType.Gold => 9,
        GameElementCurrencyType.Gem => 8,
        KnownItems.TrophyGuard => 7,
        KnownItems.DoublePoints => 6,
        KnownItems.CrateDiscount => 5,
        KnownItems.CrateKey => 4,
        _ when GameManager.GetInstance().IsItemOwned(reward.ItemId) => 10,
        _ when reward.ItemId.StartsWith("IRR-", StringComparison.Ordinal) => 3,
        _ when reward.ItemId.StartsWith("crate_", StringComparison.Ordinal) => 2,
        _ => OfferGoods.SkinOf(reward.ItemId) != null ? 0 : 1,
    };

    async Task ShowBattlePassPopup()
    {
        await PumblePassPopup.Open().For(this);
        if (Passes.IsGoldPassUser) Close();
    }

    void Close() => UIManager.Instance.CloseScreenById(id.name);
}
