using Client;

namespace Quorrels.UI.Screens;

/// <summary>A level of the pass between its free and its golden ticket.</summary>
public sealed class PumblePassLevelItem : Cell
{
    const float kMine = 132, kOther = 98;

    [Field] PumblePassRewardItem freePassReward = null!;
    [Field] PumblePassRewardItem goldenPassPassReward = null!;
    [Field] Node unlockState = null!;
    [Field] Node currentState = null!;
    [Field] Image mMarker = null!;
    [Field] Label tierLevel = null!;

    public void Init(PumblePassScreen screen, BattlePassLevelDetails details)
    {
        var (pass, info) = details;
        Node.Name = $"level_{info.Level}";
        freePassReward.SetRewardInfo(screen, details, BattlePassTierType.FREE);
        goldenPassPassReward.SetRewardInfo(screen, details, BattlePassTierType.GOLDEN);
        int reached = pass.BattlePassStats.BattlePassLevel;
        bool isMine = info.Level == reached;
        unlockState.Active = details.IsUnlocked();
        currentState.Active = isMine;
        mMarker.Sprite = Content.Get<Sprite>(isMine ? "pass_level" : info.Level < reached ? "marker_done" : info.Milestone ? "marker_gold" : "marker_next");
        mMarker.Rect.SizeDelta = new(isMine ? kMine : kOther);
        tierLevel.Text = $"{info.Level}";
    }
}
