using Engine;
using Protocol.Rooms;
using Tarsel;
using VelMora.Core;
using static Client.Tests.StagedActors;
using Timer = Protocol.Rooms.Acs.Timer;

namespace Client.Tests;

/// <summary>Records shooter matches as various players see them, such as spectators and players who rejoin.</summary>
public sealed class FightSeatsJournalTests : StagedFight
{
    public FightSeatsJournalTests() => TestGame.StartManagers();

    [Fact]
    public void A_player_of_the_red_team_sees_their_own_team_in_blue()
    {
        Enter(GeneralSettings.QVTDMId, "seat_red", Seat.Red);
        MeetTheOthers();
        LookAtMaps();
        CallTheOthers();
        Suffer();
        Step("hits Ben", () => Hit("Ben", by: "Mop", health: 600), seconds: 0.2f);
        Step("is hit", () => Hit("Mop", by: "Ben", health: 400), seconds: 0.5f);
        Step("Ann scores", () => Score("Ann", 60));
        Step("the others lead", () => Score("Cat", 170));
        foreach (var effect in new[] { PumbleWarPlayerKillEffectStatus.REVENGEKILL, PumbleWarPlayerKillEffectStatus.DOMINATIONKILL })
        {
            Step("knocks out Ben", () =>
            {
                KnockOut("Ben", by: "Mop");
                // KnockOut gives an effect only to the victim. This one is for the attacker.
                Change(Types.PLAYER, "Mop", Types.PW_PLAYER_KILL_EFFECT, new PumbleWarPlayerKillEffect { opponentPlayerId = "Ben", killEffectStatus = effect });
            });
            RecordAfter(1, 3);
            Step("Ben is back", () => Respawn("Ben"), seconds: 2);
        }
        Step("is out", () => KnockOut("Mop", by: "Ben", effect: PumbleWarPlayerKillEffectStatus.REVENGEBY));
        Step("may change his hero", () => Change(Types.PLAYER, "Mop", Types.TIMER, new Timer { TimeLeft = 3000, TimeFull = 3000 }, Types.HERO_SWAP_TIMER));
        Step("has changed him", () => ChangeHero("Mop", like: "Cat"));
        Step("is back", () => Respawn("Mop"), seconds: 2);
        Step("shoots as Cat does", () => Hand.Tap(new System.Numerics.Vector2(1300, 540)), seconds: 0.3f);
        foreach (int milliseconds in (int[])[50, 300, 600])
            Step($"the room answers after {milliseconds} ms", () => PublishEvent(new LatencyMearsuredEvent { Latency = milliseconds }), seconds: 1.5f);
        Step("Cat goes home", () => Leave("Cat"));
        RecordAfter(2);
        // The match ends while the player waits to respawn.
        Step("is out again", () => KnockOut("Mop", by: "Ben"), seconds: 1);
        EndWith(winner: kRed);
        RecordAfter(8);
        CloseJournal();
    }

    [Fact]
    public void A_solo_player_sees_how_many_are_left_in_a_battle_royale_and_wins_it()
    {
        Enter(GeneralSettings.QVBRId, "seat_alone", Seat.Alone);
        MeetTheOthers();
        LookAtMaps();
        Step("knocks out Ann", () => KnockOut("Ann", by: "Mop", respawns: false));
        RecordAfter(2, 4);
        Step("knocks out Ben", () => KnockOut("Ben", by: "Mop", respawns: false));
        RecordAfter(2);
        EndWith(winner: Ids.SQUADB);
        Tap("BattleRoyaleVictoryScreen/Next");
        RecordAfter(3);
        CloseJournal();
    }

    [Fact]
    public void A_player_eliminated_from_a_battle_royale_reads_the_rank_watches_and_can_leave_early()
    {
        Enter(GeneralSettings.QVBRId, "seat_out", Seat.Alone);
        Step("Ann is out", () => KnockOut("Ann", by: "Ben", respawns: false));
        Step("is out", () => KnockOut("Mop", by: "", respawns: false, effect: PumbleWarPlayerKillEffectStatus.STORMKILL));
        RecordAfter(3, 3);
        Tap("Emote");
        Assert.False(QZEmojiHandler.instance!.Rect.Box.Overlaps(Scenes.FindNode("Exit")!.Rect!.Box));
        Tap("Exit");
        RecordAfter(2);
        CloseJournal();
    }

    [Theory]
    [InlineData(GeneralSettings.QVTDMId, "seat_watching")]
    [InlineData(GeneralSettings.QVBRId, "seat_watching_royale")]
    public void A_spectator_chooses_whom_to_follow_and_follows_another_player_after_an_elimination(string mode, string journal)
    {
        Enter(mode, journal, Seat.Watching);
        MeetTheOthers();
        Hold("D");
        Tap("Follow", "Next", "Next", "Prev", "Follow", "Follow");
        Step("Ann is hit", () => Hit("Ann", by: "Ben", health: 300), seconds: 0.2f);
        Step("Ann is out", () => KnockOut("Ann", by: "Ben", respawns: mode == GeneralSettings.QVTDMId));
        RecordAfter(2, 2);
        Step("Ben is out", () => KnockOut("Ben", by: "Dan", respawns: mode == GeneralSettings.QVTDMId));
        RecordAfter(2);
        EndWith(winner: Ids.SQUADB);
        Step("the others are offered another match", () =>
        {
            // The staged room has no status yet, so it gets one here. The screen reacts only when an existing status changes, as it does to LOBBY below.
            Change(Types.GAME, Ids.GAME, Types.STATUS, new Status { CurrentStatus = Statuses.IN_PROGRESS });
            Change(Types.GAME, Ids.GAME, Types.TIMER, new Timer { TimeLeft = 20_000, TimeFull = 20_000 }, Ids.PLAYER_REPLAY_TIMER);
        });
        RecordAfter(9);
        Step("the lobby opens", () => Change(Types.GAME, Ids.GAME, Types.STATUS, new Status { CurrentStatus = Statuses.LOBBY }));
        CloseJournal();
        TestGame.Until(() => Scenes.Active == "Scene_Lobby");
    }

    [Fact]
    public void The_exit_button_of_a_battle_royale_is_readable_for_spectators()
    {
        Enter(GeneralSettings.QVBRId, journal: null, Seat.Watching);
        Change(Types.GAME, Ids.GAME, Types.STATUS, new Status { CurrentStatus = Statuses.IN_PROGRESS });
        App.Advance(3);
        // The number of spectators is shown near the button, and must not cover it.
        Assert.Equal("1", Scenes.FindNode("WatchersText")!.Get<Label>()!.Text);
        Assert.DoesNotContain(FindFaults(), finding => finding.Contains("Exit", StringComparison.Ordinal));
    }

    [Fact]
    public void A_player_who_rejoins_a_battle_royale_sees_its_current_state()
    {
        Enter(GeneralSettings.QVBRId, "seat_back", meanwhile: () =>
        {
            Game.GameData.State!.GeneralSettings()!.isPublic = true;
            // The player wasn't knocked out meanwhile, and so stands where they were.
            LocalStorage.Instance.SetInt(PWGameManager.kPumbleWarsDeathCount, 0);
            Change(Types.PLAYER, "Mop", Types.DISCONNECTED, new DisconnectedData());
            StandAt("Mop", 12, 3);
            StandAt("Ann", 14, 3);
            Hit("Mop", by: "Ben", health: 400);
            GoDown("Ann");
            KnockOut("Dan", by: "Eve", respawns: false);
            Change(Types.GAME, Ids.GAME, Types.OPENED_LOOT_BOXES, new OpenedLootBoxes { ids = ["1"] });
        });
        RecordAfter(2);
        Step("Ann gets up", () => GetUp("Ann"), seconds: 2);
        // While the client tries to rejoin, the last seconds of the match pass.
        SetClock(5);
        // Without a saved room, the client wouldn't try to rejoin.
        Game.SaveSFSRoomCode();
        Game.SaveRoomWaits(seconds: 60);
        Step("his line is cut again", () => PublishEvent(new DisconnectedEvent { Reason = DisconnectionReason.CONNECTION_FAILED }));
        RecordAfter(4, 17);
        CloseJournal();
    }

    /// <summary>A figure brings the crate and throws it into a free slot, or keeps it if there is none.</summary>
    [Theory]
    [InlineData("crate_won", true)]
    [InlineData("crate_missed", false)]
    public void After_a_fight_the_player_is_paid_and_gets_a_crate_if_a_slot_is_free(string journal, bool hasFreeSlot)
    {
        const string kCrate = "crate_rare";
        Enter(GeneralSettings.QVTDMId, journal);
        // If a slot was free, the new crate is already in the first one. Otherwise, older crates fill all four.
        string otherCrates = hasFreeSlot ? "" : kCrate;
        var record = VLSDKManager.Instance.SDK.CurrPlayerGame!;
        record.BattleCases = [MakeSlot(kCrate), MakeSlot(otherCrates), MakeSlot(otherCrates), MakeSlot(otherCrates)];
        record.Wallet = new() { ["gold"] = 140 };
        record.SetStat(Protocol.PlayerStatistics.EXPERIENCE, 90);
        Game.CrateManager = new CrateManager(VLSDKManager.Instance.PlayerCrateService, Game.HeroManager);
        Game.CrateManager.Init();
        var crate = new Api.Reward { ItemId = kCrate, Quantity = 1, DataAsJson = """{"slotIndex": 0}""" };
        var pay = new GameEndResponse(Api.ErrorCode.Success, message: "")
        {
            earnings = new()
            {
                ["win"] = [new() { ItemId = "gold", Quantity = 30 }, new() { ItemId = "xp", Quantity = 90 }, new() { ItemId = "trp", Quantity = 25 }],
                ["kills"] = [new() { ItemId = "gold", Quantity = 10 }],
            },
            rewards = hasFreeSlot ? [crate] : [],
            missedRewards = hasFreeSlot ? [] : [crate],
        };
        // All calls to the server fail at once.
        NetworkTrouble.LossPercent = 100;
        // The check whether the server can be reached then fails at once, too. Without this, it would first wait for the server's address.
        ServerAddress.Ready = Task.CompletedTask;
        Step("is paid", () =>
        {
            Game.acsMatchEventHandler.SetEndStats(pay);
            Game.OnMatchEndResponse(pay);
            TDMGameEndStatsScreen.Open(GAME_END.WIN, []);
        });
        RecordAfter(1.5f, 1.5f, 1.5f, 1.5f, 4);
        CloseJournal();

        // The time -1 means that the player hasn't begun to open the crate.
        static Api.BattlecaseItem MakeSlot(string crate) => new() { ItemId = crate, AvailabilityTime = -1, Duration = 3600 };
    }

    /// <summary>Opens and closes the large map, then folds and unfolds the small one.</summary>
    void LookAtMaps()
    {
        Press("M", "M");
        Tap("Buttons/Fold", "Buttons/Fold");
    }

    /// <summary>Sends a call and an emote. Calls and emotes of a teammate are shown too, those of an enemy out of sight aren't.</summary>
    void CallTheOthers()
    {
        var me = Quorrels.Elements.Find("Mop_Player")!.WorldPosition;
        Step("Ben comes close", () => StandAt("Ben", me.X + 3, me.Y), seconds: 2);
        Press("Enter");
        TapOn("Help!");
        foreach (string name in (string[])["Mop", "Ann", "Ben"])
            Step($"{name} calls", () => PublishEvent(new NewChatEvent { PlayerChat = new() { PlayerId = new(name), Message = "Help!" } }));
        RecordAfter(3);
        Press("T");
        Tap("Emote1");
        foreach (string name in (string[])["Mop", "Ann", "Ben"])
        {
            Step($"{name} makes a face", () => PublishEvent(new AnimationDataEvent
            {
                AnimationData = new() { Type = AnimationType.EMOTE, PlayerId = new(name), ReactionEmojiId = 2 },
            }));
        }
        RecordAfter(3);
    }

    /// <summary>Lets the player and an enemy burn, be shocked, poisoned and whirled about, until each effect ends.</summary>
    void Suffer()
    {
        var timer = new Timer { TimeLeft = 5000, TimeFull = 5000 };
        (string Harm, string Type, string? Id, CompData Data)[] effects =
        [
            ("burns", Types.TIMER, Ids.FIRE_TIMER, timer),
            ("is shocked", Types.TIMER, Ids.SHOCK_TIMER, timer),
            ("is poisoned", Types.POISON, null, new Poison()),
            ("is whirled about", Types.TORNADO_FREEZE, null, new TornadoFreeze()),
        ];
        string[] victims = ["Mop", "Ben"];
        foreach (var (harm, type, id, data) in effects)
        {
            foreach (string name in victims) Step($"{name} {harm}", () => ApplyChanges(Changed(Types.PLAYER, name, (type, id, data))), seconds: 0.3f);
            Hold("D");
            Step("it is over", () =>
            {
                // Without data, the component is removed.
                foreach (string name in victims) ApplyChanges(Changed(Types.PLAYER, name, (type, id, null)));
            });
        }
    }
}
