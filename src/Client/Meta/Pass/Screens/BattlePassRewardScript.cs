using System.Collections;
using Api;
using Client;
using QZ_MiniTasks;

namespace Quorrels.UI.Screens;

/// <summary>Lists what was claimed of the pass; who closes it opens the cards among it.</summary>
public sealed class BattlePassRewardScript : PopUp
{
    const float kBetween = 0.08f;
    const float kTile = 230, kWidth = 1800, kLarge = 1.45f;
    const int kInARow = 7, kRows = 3, kFew = 5;
    const string kRewards = "rewards";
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

    public override void OnSetup() => m_closeBtn.Tapped += () =>
        QZ_UtilityClass.ShowScaleDownAnimOnBtnClick(m_closeBtn.Node, AudioClipHandler.ClickDefault, Close);

    public override void OnPush(Data data)
    {
        PushFinished();
        QZ_SoundManager.Instance.PlayAudioClip("Hero_Reveal");
        if (data.TryGet(kRewards, out List<Reward>? rewards)) rewardList = rewards!;
        var sums = rewardList.GroupBy(reward => reward.ItemId).Select(same => new Reward { ItemId = same.Key, Quantity = same.Sum(reward => reward.Quantity) });
        Run(SetRewardInfo([.. sums]));
    }

    public override void OnPop() => PopFinished();

    IEnumerator SetRewardInfo(List<Reward> rewards)
    {
        // a few are drawn large, many smaller, so that all can be seen
        int columns = Math.Clamp(rewards.Count, 1, Math.Max(kInARow, (rewards.Count + kRows - 1) / kRows));
        m_rewardParent.Get<GridLayout>()!.Columns = columns;
        m_rewardParent.Scale = new(Math.Min(rewards.Count > kFew ? 1 : kLarge, kWidth / (columns * kTile)));
        foreach (var reward in rewards)
        {
            var tile = mTile.Make(m_rewardParent);
            tile.Get<BattlePassEndReward>()!.Show(reward);
            tile.Scale = new(0.2f);
            tile.ScaleTo(1, 1, 0.25f).With(Ease.OutBack);
            QZ_SoundManager.Instance.PlayBeside("Card_Stack");
            yield return Wait.Seconds(kBetween);
        }
    }

    void Close()
    {
        UIManager.Instance.CloseScreenById(id.name);
        GameManager.GetInstance().HeroManager?.CurrentHeroInventory?.Refresh();
        var cards = rewardList.FindAll(reward => !sNoCards.Contains(reward.ItemId));
        if (cards.Count > 0) CardOpeningScript.Open(cards, crate: null, name: null);
    }
}
