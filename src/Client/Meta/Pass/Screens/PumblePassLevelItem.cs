/*
 * Fills one row of the level list in PumblePassScreen, which calls Init for each cell it hands to
 * the list; Init sets all the parts anew, so nothing remains of a level shown before.
 */
using Client;

namespace Quorrels.UI.Screens;

/// <summary>A level of the pass, with its free and its golden reward.</summary>
public sealed class PumblePassLevelItem : Cell
{
    const float kCurrentMarkerSize = 132, kMarkerSize = 98;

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
        // The item reads the screen's SelectedReward only here, so a new selection shows once the
        // list fills its rows again.
        freePassReward.SetRewardInfo(screen, details, BattlePassTierType.FREE);
        goldenPassPassReward.SetRewardInfo(screen, details, BattlePassTierType.GOLDEN);
        int reached = pass.BattlePassStats.BattlePassLevel;
        bool isCurrent = info.Level == reached;
        unlockState.Active = details.IsUnlocked();
        currentState.Active = isCurrent;
        mMarker.Sprite = Content.Get<Sprite>(GetMarker(info, reached));
        mMarker.Rect.SizeDelta = new(isCurrent ? kCurrentMarkerSize : kMarkerSize);
        tierLevel.Text = $"{info.Level}";
    }

    /// <summary>
    /// Milestone counts only above the reached level: with 7 reached, level 6 gets "marker_done"
    /// even as a milestone, 7 "pass_level", and 8 "marker_gold" or "marker_next".
    /// </summary>
    static string GetMarker(BattlePassLevelInfo info, int reached)
    {
        if (info.Level == reached) return "pass_level";
        if (info.Level < reached) return "marker_done";
        return info.Milestone ? "marker_gold" : "marker_next";
    }
}
