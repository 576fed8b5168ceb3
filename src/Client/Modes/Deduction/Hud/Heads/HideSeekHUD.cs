/*
 * Puts seekers into the badges listed in mDevilContainers, and makes an icon from the template for
 * each other player, kept by SfsPlayerId. HeadBar calls DrawPlayerHUD once the scene is ready; its
 * events then call the update methods, which look up the stored icons and skip players without
 * one.
 */
using Protocol.Rooms;

namespace Client;

/// <summary>The bar at the top in hide-and-seek: the seekers, and which of the others have been found.</summary>
public sealed class HideSeekHUD : HeadBar
{
    [Field] List<HS_DevilHudScript> mDevilContainers = [];

    readonly Dictionary<int, PlayerIconWithCross> dicPlayerIcon = [];

    protected override GameMode Mode => GameMode.HIDE_N_SEEK;

    public override void DrawPlayerHUD()
    {
        // HeadBar can draw the bar again before the match begins, so the icons of the last drawing
        // must go first, or players would appear twice.
        foreach (var icon in dicPlayerIcon.Values) icon.Node.Destroy();
        dicPlayerIcon.Clear();
        var devils = Everybody.FindAll(player => player.IsDevil);
        foreach (var (place, badge) in mDevilContainers.Index())
        {
            badge.Node.Active = place < devils.Count;
            if (place < devils.Count) badge.SetDevil(devils[place]);
        }
        foreach (var player in Everybody.FindAll(player => !player.IsDevil))
        {
            var icon = pfab_PlayerIcon.Make(m_Content).Get<PlayerIconWithCross>()!;
            icon.SetPlayerColor(ClassicFigure.ColorOf(player), player.Id);
            icon.SetPlayerCross(player);
            dicPlayerIcon[player.SfsPlayerId] = icon;
        }
        // Up to 9 icons keep their full size. With 12, the scale is 720 / (12 * 80) = 0.75.
        FitPanel(dicPlayerIcon.Count);
        UpdatePlayerHUD();
    }

    /// <summary>Updates the icons, and moves those of dead players to the end.</summary>
    public override void UpdatePlayerHUD()
    {
        var goneSeekers = Everybody.FindAll(player => player.IsDevil && (player.IsDead || player.LeftReason != LeaveGameReason.NONE));
        // Only the seeker's own badge changes.
        foreach (var seeker in goneSeekers) mDevilContainers.ForEach(badge => badge.DevileLeftGame(seeker.Id));
        int place = 0;
        foreach (var player in Everybody.OrderBy(player => player.IsDead))
        {
            // Seekers have no icon here and use up no place, so the indices stay gapless. The sort
            // is stable: the living come first, and both groups keep their order.
            if (!dicPlayerIcon.TryGetValue(player.SfsPlayerId, out var icon)) continue;
            icon.Node.Index = place;
            icon.SetPlayerCross(player);
            place++;
        }
    }

    public override void UpdatePlayerTaskOnHUD()
    {
        foreach (var player in Everybody)
            if (!player.IsDevil && dicPlayerIcon.TryGetValue(player.SfsPlayerId, out var icon)) icon.SetTaskDone(player.AllTasksDone);
    }
}
