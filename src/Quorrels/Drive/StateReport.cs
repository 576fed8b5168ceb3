/*
 * Builds the answer to the state command as one JSON object. Make fills in the entries that are
 * there each time, taking them from the game's shared managers and from the small helpers below
 * it, and then hands the same object to the room, voice and match reports, which can add entries
 * of their own. Nothing is kept between calls.
 */
using System.Text.Json.Nodes;
using Client;
using Engine;

namespace Quorrels;

/// <summary>Reports the state of the game, for scripts and tests.</summary>
static class StateReport
{
    /// <summary>
    /// Both operands are integers, so the division drops the fraction: 300.9 megabytes are reported
    /// as 300.
    /// </summary>
    const int kBytesPerMegabyte = 1024 * 1024;

    internal static JsonObject Make(FrameTimes frames)
    {
        var (median, worst) = frames.Read();
        var report = new JsonObject
        {
            ["scene"] = Scenes.Active,
            ["screens"] = Screens(),
            ["time"] = Math.Round(Clock.AppNow, 2),
            ["frame"] = new JsonObject { ["median"] = median, ["worst"] = worst, ["rate"] = Clock.Rate },
            ["memory"] = Environment.WorkingSet / kBytesPerMegabyte,
            ["paused"] = Math.Round(GC.GetTotalPauseDuration().TotalMilliseconds, 1),
            ["server"] = ServerAddress.Current.ToString(),
            ["online"] = ServerContact.IsThere,
            ["wallet"] = new JsonObject
            {
                ["gold"] = PurchaseManager.Instance.GetWalletDetails("gold"),
                ["gem"] = PurchaseManager.Instance.GetWalletDetails("gem"),
            },
            ["progress"] = Progress(),
            ["crates"] = Crates(),
        };
        // A ring marks the button that the Enter key presses. One around another button is a fault.
        var misplacedRings = RingCheck.Astray();
        // The entry is left out when no ring is misplaced, so a script can test for its presence
        // alone.
        if (misplacedRings.Count > 0) report["astray"] = new JsonArray([.. misplacedRings.Select(ring => (JsonNode)ring.Path)]);
        RoomReport.AddTo(report);
        SoundCommands.Report(report);
        MatchFamilies.Current?.Report(report);
        return report;
    }

    static JsonObject Progress()
    {
        var stats = new ProfileStats(VLSDKManager.CurrentPlayerGame);
        return new()
        {
            ["trophies"] = stats.GetTrophies(),
            ["xp"] = stats.GetXPPoints(),
            ["pass"] = GameManager.GetInstance().BattlePassManager?.BattlePassPoints ?? 0,
        };
    }

    /// <summary>
    /// Slots without data are skipped, so positions in the array can differ from slot numbers: with
    /// only slots 0 and 2 filled, the second entry has slot 2. Without a crate manager the array is
    /// empty.
    /// </summary>
    static JsonArray Crates() =>
    [
        .. from slot in GameManager.GetInstance().CrateManager?.GetCachedCrateSlots() ?? []
           where slot.Data != null
           select new JsonObject
           {
               ["slot"] = slot.SlotIndex,
               ["id"] = slot.ItemId,
               ["state"] = StateOf(slot),
           },
    ];

    static string StateOf(IBattleCaseSlot crate)
    {
        // Being claimable is tested first and wins over an unlock that still counts as in
        // progress.
        if (crate.CanClaim) return "ready";
        return crate.IsUnlockInProgress ? "unlocking" : "waiting";
    }

    static JsonArray Screens()
    {
        var screens = new JsonArray();
        if (!UIManager.Instance.IsAlive()) return screens;
        // The number of screens isn't asked for; the loop ends at the first index that has no
        // screen.
        for (var i = 0; UIManager.Instance.GetScreen(i) is { } screen; i++) screens.Add(screen.id.name);
        return screens;
    }
}
