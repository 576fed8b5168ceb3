using System.Collections;
using Api;
using Client;
using QZ_MiniTasks;

namespace Quorrels.UI.Screens;

/// <summary>Announces a new level of the pass: its free reward, and the golden rewards of all levels so far.</summary>
public sealed class BattlePassRewardPopup : PopUp
{
    const float kTileInterval = 0.08f, kButtonDelay = 1;
    const int kUpperTiles = 2;
    const string kCardsPrefix = "IRR-", kCratePrefix = "crate_";

    /// <summary>Scale of the golden rewards if all fit into the lower row, by their number: from one to four.</summary>
    static readonly float[] sScales = [1.95f, 1.8f, 1.4f, 1.05f];

    [Field] Label m_headerTxt = null!;
    [Field] Label m_levelTxt = null!;
    [Field] BattlePassEndReward m_freeRewardList = null!;
    [Field] List<BattlePassEndReward> m_paidRewardList = [];
    [Field] Node mRow = null!;
    [Field] Button m_btn_ok = null!;
    [Field] CustomButtonView m_btn_active_op2 = null!;

    static IBattlePassManager Passes => GameManager.GetInstance().BattlePassManager;

    /// <summary>Sums up equal rewards, and sorts them: the most valuable ones first, items already owned last.</summary>
    public static List<Reward> SumAndSort(IEnumerable<Reward> rewards) => [.. SumUp(rewards).OrderBy(RankOf)];

    /// <summary>Replaces several rewards of the same item by one with their total quantity.</summary>
    internal static IEnumerable<Reward> SumUp(IEnumerable<Reward> rewards) => rewards
        .GroupBy(reward => reward.ItemId)
        .Select(same => new Reward { ItemId = same.Key, Quantity = same.Sum(reward => reward.Quantity) });

    /// <summary>
    /// Whether to announce a new level to the player. While levels aren't announced, or the season pass isn't loaded, also forgets which level the player has
    /// seen last, so that the player's level counts as new afterwards.
    /// </summary>
    public static bool CheckForNewLevel()
    {
        if (AreLevelsAnnounced()) return IsLevelNew();
        ForgetSeenLevel();
        return false;
    }

    /// <summary>Whether new levels are announced at present: the season pass is running and open to the player, and the crate tutorial is over.</summary>
    static bool AreLevelsAnnounced()
    {
        var game = GameManager.GetInstance();
        bool isPassUnlocked = game.ShowMissionAutoClaim();
        bool isPassOpen = isPassUnlocked && Passes.Current is { HasEnded: false };
        return isPassOpen && !game.CanCrateFTUEPlay(checkCrate: false);
    }

    /// <summary>Whether the player hasn't seen their level yet. For owners of the golden pass, no level counts as new.</summary>
    static bool IsLevelNew()
    {
        int level = Passes.BattlePassLevel;
        return !Passes.IsGoldPassUser && level != GameManager.GetInstance().ProfileManager.LastBattlePassLevel && !IsFreeRewardClaimed(level);
    }

    /// <summary>Lets the player's level count as new when levels are announced again, for example in the next season.</summary>
    static void ForgetSeenLevel() => GameManager.GetInstance().ProfileManager.LastBattlePassLevel = 0;

    /// <summary>Whether the level's free reward was claimed. If so, the player has already seen the level in the pass.</summary>
    static bool IsFreeRewardClaimed(int level) => Passes.Current!.BattlePassStats.BattlePassFreeClaimedLevel >= level;

    /// <summary>Returns an action that announces a new level, or null if there is none. May be called at any time.</summary>
    public static Action? WhenDue()
    {
        // Everybody has level 1, so it isn't announced. The level is also 1 until the season pass is loaded.
        if (Passes.BattlePassLevel <= 1) return null;
        return CheckForNewLevel() ? () => Open().Forget() : null;
    }

    public static Task Open()
    {
        MarkLevelAsSeen();
        return UIManager.Instance.Show(ScreenId.BattlePassEndRewardScreenId);
    }

    /// <summary>Remembers that the player knows the current level.</summary>
    public static void MarkLevelAsSeen() => GameManager.GetInstance().ProfileManager.LastBattlePassLevel = Passes.BattlePassLevel;

    public override bool HoldsNotifications => true;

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
        SetPassOffer().Forget();
        var golden = pass.LevelDetails.Take(level).Select(details => details.GetRewardDetails(BattlePassTierType.GOLDEN))
            .OfType<BattlePassRewardDetails>();
        var goldenRewards = SumAndSort(golden.Select(details => details.LevelReward.ToReward()));
        Run(Present(goldenRewards));
    }

    /// <summary>Prepares the button for the golden pass. Depending on the settings, it buys the pass at once or opens the popup that sells it.</summary>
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
        // The first tiles form the upper row. If all rewards fit into the lower row, they are centred there, and the upper row stays empty.
        int lowerTiles = m_paidRewardList.Count - kUpperTiles;
        var tiles = m_paidRewardList;
        float scale = 1;
        if (rewards.Count <= lowerTiles)
        {
            int firstTile = kUpperTiles + (lowerTiles - rewards.Count) / 2;
            tiles = m_paidRewardList[firstTile..];
            scale = sScales[Math.Clamp(rewards.Count, 1, sScales.Length) - 1];
        }
        mRow.Scale = new(scale);
        // All tiles take up their space at once, so that none moves when the next one appears.
        foreach (var (tile, _) in tiles.Zip(rewards))
        {
            tile.Node.Scale = Vector2.Zero;
            tile.Node.Active = true;
        }
        foreach (var (tile, reward) in tiles.Zip(rewards))
        {
            tile.Show(reward, isLocked: !Passes.IsGoldPassUser);
            tile.Node.Scale = new(1.6f);
            tile.Node.ScaleTo(1, 1, 0.15f);
            QZ_SoundManager.Instance.PlayBeside("Card_Stack");
            yield return Wait.Seconds(kTileInterval);
        }
        yield return Wait.Seconds(kButtonDelay);
        m_btn_ok.Node.Active = true;
        m_btn_active_op2.Node.Active = !Passes.IsGoldPassUser;
    }

    void OnOKButtonTapped() => QZ_UtilityClass.ShowScaleDownAnimOnBtnClick(m_btn_ok.Node, AudioClipHandler.ClickDefault, Close);

    /// <summary>Kinds of rewards, in the order in which they are shown.</summary>
    enum RewardRank { Skin, OtherItem, Crate, Cards, CrateKey, CrateDiscount, DoublePoints, TrophyGuard, Gem, Gold, AlreadyOwned }

    static RewardRank RankOf(Reward reward) => reward.ItemId switch
    {
        GameElementCurrencyType.Gold => RewardRank.Gold,
        GameElementCurrencyType.Gem => RewardRank.Gem,
        KnownItems.TrophyGuard => RewardRank.TrophyGuard,
        KnownItems.DoublePoints => RewardRank.DoublePoints,
        KnownItems.CrateDiscount => RewardRank.CrateDiscount,
        KnownItems.CrateKey => RewardRank.CrateKey,
        _ when GameManager.GetInstance().IsItemOwned(reward.ItemId) => RewardRank.AlreadyOwned,
        _ when reward.ItemId.StartsWith(kCardsPrefix, StringComparison.Ordinal) => RewardRank.Cards,
        _ when reward.ItemId.StartsWith(kCratePrefix, StringComparison.Ordinal) => RewardRank.Crate,
        _ when OfferGoods.SkinOf(reward.ItemId) != null => RewardRank.Skin,
        _ => RewardRank.OtherItem,
    };

    async Task ShowBattlePassPopup()
    {
        await PumblePassPopup.Open().For(this);
        if (Passes.IsGoldPassUser) Close();
    }

    void Close() => UIManager.Instance.CloseScreenById(id.name);
}
