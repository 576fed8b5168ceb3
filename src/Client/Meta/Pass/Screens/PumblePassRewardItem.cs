using Client;
using QZ_MiniTasks;

namespace Quorrels.UI.Screens;

/// <summary>A ticket of the pass: what it gives, and whether it is locked, waits or has been punched.</summary>
public sealed class PumblePassRewardItem : Component
{
    static readonly Color sPunched = Util.GetColor("#B4A6CC");

    [Field] Button mButton = null!;
    [Field] Image mPaper = null!;
    [Field] Node mPicked = null!;
    [Field] Panel mRarity = null!;
    [Field] Image mPicture = null!;
    [Field] Node mOutfit = null!;
    [Field] Label mAmount = null!;
    [Field] Label mName = null!;
    [Field] Button mClaim = null!;
    [Field] Node mClaimed = null!;
    [Field] Node mLock = null!;

    PumblePassScreen mScreen = null!;
    BattlePassRewardDetails? mDetails;

    protected override void OnCreated()
    {
        mButton.Tapped += () => mScreen.ShowInfo(mDetails!);
        mClaim.Tapped += () => QZ_UtilityClass.ShowScaleDownAnimOnBtnClick(
            mClaim.Node, AudioClipHandler.ClickPositive, () => mScreen.ClaimReward(mDetails!, Node).Forget());
    }

    public void SetRewardInfo(PumblePassScreen screen, BattlePass pass, int level, BattlePassTierType tier)
    {
        mScreen = screen;
        mDetails = pass.GetRewardDetails(level, tier);
        foreach (var part in new[] { mRarity.Node, mAmount.Node, mName.Node }) part.Active = mDetails != null;
        bool isGolden = tier == BattlePassTierType.GOLDEN, isReached = pass.Level >= level && (!isGolden || pass.IsGold);
        bool canClaim = mDetails != null && GameManager.GetInstance().BattlePassManager.CanClaimBattlePassReward(mDetails);
        bool isClaimed = isReached && !canClaim && mDetails != null;
        mButton.Interactable = mDetails != null;
        mPaper.Sprite = Content.Get<Sprite>(isGolden ? "ticket_gold" : "ticket_free");
        mPaper.Color = isClaimed ? sPunched : Color.White;
        mPicked.Active = mDetails != null && mDetails == screen.Picked;
        mClaim.Node.Active = canClaim;
        mClaimed.Active = isClaimed;
        mLock.Active = mDetails != null && !isReached;
        if (mDetails == null) return;
        var reward = mDetails.LevelReward.ToReward();
        var element = GameElementManager.GetGameElementById(reward.ItemId);
        bool isOutfit = element?.Type == StoreItemType.Skin;
        mRarity.Style = "skin-" + Rarity.Parse(element?.Rarity).ToString().ToLowerInvariant();
        mPicture.Sprite = RewardLook.PictureOf(reward);
        mOutfit.Active = isOutfit;
        mAmount.Text = $"x{reward.Quantity}";
        mAmount.Node.Active = !isOutfit;
        mName.Text = RewardLook.NameOf(reward).ToUpperInvariant();
        mName.Node.Active = !canClaim && !isClaimed;
    }
}
