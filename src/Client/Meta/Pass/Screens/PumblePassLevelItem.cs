using Client;

namespace Quorrels.UI.Screens;

/// <summary>A level of the pass between its free and its golden ticket.</summary>
public sealed class PumblePassLevelItem : Cell
{
    const float kMine = 132, kOther = 98;

    [Field] PumblePassRewardItem mFree = null!;
    [Field] PumblePassRewardItem mGolden = null!;
    [Field] Node mPassed = null!;
    [Field] Node mGlow = null!;
    [Field] Image mMarker = null!;
    [Field] Label mLevel = null!;

    public void Init(PumblePassScreen screen, BattlePass pass, BattlePassLevelInfo info)
    {
        Node.Name = $"level_{info.Level}";
        mFree.SetRewardInfo(screen, pass, info.Level, BattlePassTierType.FREE);
        mGolden.SetRewardInfo(screen, pass, info.Level, BattlePassTierType.GOLDEN);
        bool isMine = info.Level == pass.Level;
        mPassed.Active = info.Level <= pass.Level;
        mGlow.Active = isMine;
        mMarker.Sprite = Content.Get<Sprite>(isMine ? "pass_level" : info.Level < pass.Level ? "marker_done" : info.Milestone ? "marker_gold" : "marker_next");
        mMarker.Rect.SizeDelta = new(isMine ? kMine : kOther);
        mLevel.Text = $"{info.Level}";
    }
}
