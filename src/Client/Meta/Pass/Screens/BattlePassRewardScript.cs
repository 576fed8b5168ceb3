using System.Collections;
using Api;
using Client;
using QZ_MiniTasks;

namespace Quorrels.UI.Screens;

/// <summary>Lists the rewards that were claimed from the pass. When the list is closed, items such as skins are revealed as cards.</summary>
public sealed class BattlePassRewardScript : PopUp
{
    const float kTileInterval = 0.08f;
    const float kTileWidth = 230, kMaxWidth = 1800, kLargeScale = 1.45f;
    const int kTilesPerRow = 7, kMaxRows = 3, kFewRewards = 5;
    const string kRewards = "rewards";

    /// <summary>Items that aren't revealed as cards.</summary>
    static readonly string[] sNoCards =
    [
        KnownItems.CrateKey, KnownItems.CrateDiscount, KnownItems.DoublePoints, KnownItems.TrophyGuard,
        GameElementCurrencyType.Gold, GameElementCurrencyType.Gem,
    ];

    [Field] Node m_rewardParent = null!;
    [Field] Template mTile = null!;
    [Field] Button m_closeBtn = null!;

    List<Reward> rewardList = [];

    public static Task Open(IReadOnlyList<Reward> rewards) =>
        UIManager.Instance.Show(ScreenId.BattlePassRewardPopUpId, new() { [kRewards] = rewards.ToList() });

    public override void OnSetup() => m_closeBtn.WhenPressed(Close);

    public override void OnPush(Data data)
    {
        PushFinished();
        QZ_SoundManager.Instance.PlayAudioClip("Hero_Reveal");
        if (data.TryGet(kRewards, out List<Reward>? rewards)) rewardList = rewards!;
        Run(SetRewardInfo([.. BattlePassRewardPopup.SumUp(rewardList)]));
    }

    public override void OnPop() => PopFinished();

    IEnumerator SetRewardInfo(List<Reward> rewards)
    {
        int columns = ColumnsFor(rewards.Count);
        m_rewardParent.Get<GridLayout>()!.Columns = columns;
        // A few rewards are drawn large, and many small enough to fit on the screen.
        float wantedScale = rewards.Count > kFewRewards ? 1 : kLargeScale;
        float maxScale = kMaxWidth / (columns * kTileWidth);
        m_rewardParent.Scale = new(Math.Min(wantedScale, maxScale));
        foreach (var reward in rewards)
        {
            var tile = mTile.Make(m_rewardParent);
            tile.Get<BattlePassEndReward>()!.Show(reward);
            tile.Scale = new(0.2f);
            tile.ScaleTo(1, 1, 0.25f).With(Ease.OutBack);
            QZ_SoundManager.Instance.PlayBeside("Card_Stack");
            yield return Wait.Seconds(kTileInterval);
        }
    }

    /// <summary>Returns the number of rewards in a row: at most `kTilesPerRow`, unless there would be more than `kMaxRows` rows.</summary>
    static int ColumnsFor(int rewards)
    {
        int columnsForMaxRows = (rewards + kMaxRows - 1) / kMaxRows;
        return Math.Clamp(rewards, 1, Math.Max(kTilesPerRow, columnsForMaxRows));
    }

    void Close()
    {
        UIManager.Instance.CloseScreenById(id.name);
        GameManager.GetInstance().HeroManager?.CurrentHeroInventory?.Refresh();
        var cards = rewardList.FindAll(reward => !sNoCards.Contains(reward.ItemId));
        if (cards.Count > 0) CardOpeningScript.Open(cards, crate: null, name: null);
    }
}
