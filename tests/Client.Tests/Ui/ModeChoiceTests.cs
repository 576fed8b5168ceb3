/*
 * Checks the rules behind choosing a mode: why a mode is locked, which tutorials are remembered,
 * what a mode's card and the unlock bar show, when an event is running, which addresses may open
 * and how the labelled switch behaves. Many tests pass plain values or an event entry with JSON to
 * the client's code and compare one result. The tutorial test goes through LocalStorage, and the
 * switch test needs the running game and its clock. Each test gets its own TestGame, which Dispose
 * ends.
 */
using Api;
using Engine;
using Protocol.Rooms;
using Quorrels.UI;
using Tarsel;
using Tarsel.Utils;
using VelMora.Core;

namespace Client.Tests;

public sealed class ModeChoiceTests : IDisposable
{
    readonly TestGame mGame = new();

    /// <summary>
    /// Field initializers run before the constructor body, so the game exists by the time the
    /// managers start.
    /// </summary>
    public ModeChoiceTests() => TestGame.StartManagers();

    public void Dispose() => mGame.Dispose();

    [Theory]
    [InlineData(false, false, true, ModeLockType.eComingSoon)]
    [InlineData(true, false, true, ModeLockType.eAvaiableInPrivateOnly)]
    [InlineData(false, true, false, ModeLockType.eAvaiableInPublicOnly)]
    // In the last two cases a tier unlocks the mode, but the player doesn't own it yet.
    [InlineData(true, false, false, ModeLockType.eIQBasedLock)]
    [InlineData(true, true, true, ModeLockType.eIQBasedLock)]
    public void The_tiers_decide_why_a_mode_is_locked(bool unlocksPrivate, bool unlocksPublic, bool isQuickPlay, ModeLockType expected)
    {
        var config = new GameConfigData();
        Feature FeatureOf(bool isPublic) => config.featureData.GetFeatureDataForMode(GameMode.HIDE_N_SEEK, isPublic)!;
        // Emptying the tiers' unlock lists leaves the ids added below as the only unlocks. In the
        // second case, tier 0 holds the private feature while quick play asks for the public one,
        // so the mode is reported as available in private only.
        foreach (var tier in config.iqLevelData.levels) tier.unlockItemIds.Clear();
        if (unlocksPrivate) config.iqLevelData.levels[0].unlockItemIds.Add(FeatureOf(isPublic: false).id);
        if (unlocksPublic) config.iqLevelData.levels[0].unlockItemIds.Add(FeatureOf(isPublic: true).id);

        Assert.Equal(expected, GameModeScreen.CheckIsModeAvaiable(config, GameMode.HIDE_N_SEEK, FeatureOf(isQuickPlay), isQuickPlay).LockedBy);
    }

    [Theory]
    [InlineData("""["mm"]""", """["mm","hs"]""")]
    [InlineData("null", """["hs"]""")]
    [InlineData("[broken", """["hs"]""")]
    public void A_mode_whose_rules_were_read_is_remembered_once(string before, string after)
    {
        // The stored text has to be in place before RestoreTutorialStatus reads it. The JSON word
        // null and the unreadable text must both lead to a new list that holds just "hs".
        LocalStorage.Instance.SetString("mode_ftue", before);
        var read = GameModeFTUEManager.GetInstance();
        read.RestoreTutorialStatus();
        Assert.True(read.CanShowFTUEForMode("hs"));

        read.UpdateFTUEStatusAsCompleted("hs");
        // The repeated call must not add a second "hs"; the exact comparison of the stored text
        // would show it.
        read.UpdateFTUEStatusAsCompleted("hs");
        Assert.Equal(after, LocalStorage.Instance.GetString("mode_ftue"));
    }

    [Theory]
    [InlineData("QVTDM", GameMode.QUORREL, 0, 30)]
    [InlineData("QVTDM", GameMode.QUORREL, 200, 28)] // the more trophies a player owns, the fewer a win brings
    [InlineData("TDMRB", GameMode.QUORREL, 0, 60)] // trophies count double in this event
    [InlineData("ZOMD", GameMode.ZOMBIE_MODE, 0, 0)] // a mode without trophies
    public void The_card_of_a_mode_shows_the_trophies_for_a_win(string id, GameMode mode, int owned, int promised)
    {
        var entry = new EventEntry { Id = id, DataAsJson = $$"""{"mode":{{(int)mode}}}""" };
        Assert.Equal(promised, ModeStakes.TrophiesForAWin(new(entry, entryStatus: default), owned));
    }

    /// <summary>
    /// In the third case the two names differ and share just the word "Party", yet the mode info is
    /// expected in place of the map name.
    /// </summary>
    [Theory]
    [InlineData("Team Rumble", "Market Square", "Market Square")]
    [InlineData("The Playground", "The Playground", "Five games, one winner")]
    [InlineData("Party Rotation", "Pool Party", "Five games, one winner")]
    public void The_card_of_a_mode_does_not_repeat_its_title(string title, string place, string expected)
    {
        var entry = new EventEntry { Title = title, DataAsJson = $$"""{"MapName":"{{place}}","ModeInfo":"Five games, one winner"}""" };
        Assert.Equal(expected, new GameEventEntryDetail(entry, entryStatus: default).Place);
    }

    [Fact]
    public void An_event_whose_card_is_greyed_out_at_its_end_can_be_played_before()
    {
        // A negative time means that the event has no end.
        var entry = new EventEntry { EndTime = -1, DataAsJson = """{"grey_out":true}""" };
        Assert.True(new GameEventEntryDetail(entry, entryStatus: default).IsEventRunning);
    }

    /// <summary>
    /// With 750 points the share is 750 / 1500 = 0.5, and 9000 points are capped at 1.
    /// </summary>
    [Theory]
    [InlineData(750, 0.5f)]
    [InlineData(0, 0)]
    [InlineData(9000, 1)]
    public void The_progress_bar_of_unlocks_fills_up_to_the_players_points(int points, float share) =>
        Assert.Equal(share, ItemUnlockPopup.ShareOfRoad([0, 500, 1000, 1500], points));

    /// <summary>
    /// On Unix, .NET parses a path such as /usr/bin/xterm as an absolute file address, so being
    /// absolute is not enough to pass.
    /// </summary>
    [Theory]
    [InlineData("https://example.org/news", true)]
    [InlineData("file:///bin/sh", false)]
    [InlineData("/usr/bin/xterm", false)]
    [InlineData("mailto:a@example.org", false)]
    [InlineData(null, false)]
    public void A_message_opens_only_web_pages(string? address, bool opens) => Assert.Equal(opens, SystemMessagePopup.IsWebAddress(address));

    [Fact]
    public void A_labelled_switch_reports_taps_but_not_its_initial_state()
    {
        var node = Content.Get<Template>("ToggleSwitchWithText")!.Make();
        var toggle = node.Get<QZ_ToggleSwitchWithText>()!;
        var knob = node.Find("Knob")!;
        List<bool> reported = [];
        // The list's own Add method is the callback, so a report during initialization or after
        // reactivation would leave an extra entry and fail the last comparison.
        toggle.InitializeToggle("PUBLIC", "PRIVATE", reported.Add, initialState: true);
        App.Advance(0.1f);
        Assert.Equal(("PUBLIC", -110f), (knob.GetBelow<Label>()!.Text, knob.Position.X));

        // A switch that was hidden for a while keeps its state.
        node.Active = false;
        node.Active = true;
        toggle.OnToggleTapped();
        App.Advance(0.3f);
        Assert.Equal(("PRIVATE", 110f), (knob.GetBelow<Label>()!.Text, knob.Position.X));
        Assert.Equal([false], reported);
    }
}
