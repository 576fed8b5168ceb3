/*
 * Shows the player's current and next level, the points still missing, both rewards of the next
 * level and the price of skipping to it. Opening passes in the pass and a callback; the push step
 * stores both before it fills the labels and tiles, which read the stored pass. A tap on the
 * upgrade button sends the purchase, and a successful response announces the spending, runs the
 * callback and closes the popup.
 */
using Client;
using QZ_MiniTasks;

namespace Quorrels.UI.Screens;

/// <summary>Sells the next level of the pass.</summary>
public sealed class TierSkipPopup : PopUp
{
    const string kPass = "pass", kBought = "bought";

    [Field] Label currentLevel = null!;
    [Field] Label nextlevel = null!;
    [Field] Label info = null!;
    [Field] BattlePassEndReward m_freeReward = null!;
    [Field] BattlePassEndReward m_paidReward = null!;
    [Field] Button upgradeBtn = null!;
    [Field] Image upgradeBtnIcon = null!;
    [Field] Label upgradeBtnValue = null!;
    [Field] Button mCloseBtn = null!;

    BattlePass battlePass = null!;
    Action? onBought;

    /// <summary>Opens the popup. Returns true if the player has bought the level.</summary>
    public static async Task<bool> Open(BattlePass pass)
    {
        bool isBought = false;
        // The callback sets the captured local, so the result is whatever the flag holds once the
        // awaited call completes; it stays false unless a purchase succeeds.
        await UIManager.Instance.Show(ScreenId.TierSkipPopupId, new() { [kPass] = pass, [kBought] = () => { isBought = true; } });
        return isBought;
    }

    public override void OnSetup()
    {
        mCloseBtn.Tapped += Close;
        upgradeBtn.WhenPressed(AudioClipHandler.ClickBuy, OnUpgradeButtonTap);
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        QZ_SoundManager.Instance.PlayAudioClip("Hero upgrade");
        data.TryGet(kBought, out onBought);
        // Falls back to the current pass if the caller supplied none; without either, the popup
        // closes before anything reads the pass.
        if (!data.TryGet(kPass, out BattlePass? pass)) pass = GameManager.GetInstance().BattlePassManager.Current;
        if (pass is null)
        {
            Close();
            return;
        }
        battlePass = pass;
        ShowTierSkipPopup();
        SetRewardInfo();
    }

    void ShowTierSkipPopup()
    {
        int level = battlePass.BattlePassStats.BattlePassLevel;
        currentLevel.Text = $"{level}";
        nextlevel.Text = $"{level + 1}";
        SetUpgradeButton();
    }

    void SetRewardInfo()
    {
        var stats = battlePass.BattlePassStats;
        var levels = battlePass.Levels;
        // With 10 levels, level 4 reads index 4, the start of level 5: 500 start points minus 420
        // owned gives 80 missing. Level 10 is clamped to index 9, which keeps the lookup in range.
        int level = stats.BattlePassLevel;
        // Levels count from 1, so the player's level is the index of the next one.
        int missing = levels[Math.Min(level, levels.Count - 1)].StartPoints - stats.BattlePassPoints;
        info.Text = ScriptLocalization.Format("Get {0} Battle Points to instantly advance to the next tier and unlock these rewards:", missing);
        Show(m_freeReward, battlePass.GetRewardDetails(level + 1, BattlePassTierType.FREE), isLocked: false);
        Show(m_paidReward, battlePass.GetRewardDetails(level + 1, BattlePassTierType.GOLDEN), isLocked: !stats.IsGoldPassUser);
    }

    void SetUpgradeButton()
    {
        // Needs at least one currency, and uses the first; otherwise icon and price stay as they
        // were.
        if (GameElementManager.GetGameElementByType(BattlePassPurchaseHandler.kTierSkip) is not { Currencies: [var price, ..] }) return;
        upgradeBtnIcon.Sprite = AssetBundleManager.Instance.GetCurrencySprite(price.Type);
        upgradeBtnValue.Text = GameElementCurrency.RoundUp(price.Value);
    }

    public override void OnPop() => PopFinished();

    static void Show(BattlePassEndReward tile, BattlePassRewardDetails? details, bool isLocked)
    {
        // Hides the tile if the level has no reward of that type.
        tile.Node.Active = details != null;
        if (details != null) tile.Show(details.LevelReward.ToReward(), isLocked);
    }

    void OnUpgradeButtonTap()
    {
        if (GameElementManager.GetGameElementByType(BattlePassPurchaseHandler.kTierSkip) is not { Currencies: [var price, ..] }) return;
        GameManager.GetInstance().BattlePassManager.PurchaseBattlePassTierSkip(battlePass.Id, response =>
        {
            // A failed purchase leaves the popup open and the callback uncalled.
            if (!response.IsSuccess) return;
            const bool isSpent = true;
            // Rounds fractions up, so 99.2 is reported as 100.
            QZ_GameEventHandler.Instance().OnPlayerStoreItemsUpdated?.Invoke(isSpent, price.Type, (int)Math.Ceiling(price.Value));
            onBought?.Invoke();
            Close();
        });
    }

    void Close() => UIManager.Instance.CloseScreenById(id.name);
}
