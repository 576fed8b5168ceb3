/*
 * Plays whole matches in the running client and keeps a journal of them: a team match, a battle
 * royale of squads, and the offer of another match. Input goes in through the queue, the pointer
 * and the keys, while staged changes and events stand in for the room's answers, so an action
 * often takes two steps, first the input and then the answer. Each test enters a mode, runs its
 * steps and helpers in a fixed order and closes the journal at the end. The helpers share one
 * match: position, held keys, score and opened chests carry over from one to the next, so moving a
 * call changes what later steps show.
 */
using System.Numerics;
using Arena;
using Engine;
using PowerUpSlotSystem;
using Protocol.Rooms;
using static Client.Tests.StagedActors;
using Acs = Protocol.Rooms.Acs;

namespace Client.Tests;

/// <summary>
/// Step texts without a subject, such as "is out" or "reloads", mostly speak of the local player,
/// whose id is "Mop". In WatchBen they go on speaking of Ben.
/// </summary>
public sealed class FightJournalTests : StagedFight
{
    /// <summary>A point on the screen to the right of the player.</summary>
    static readonly Vector2 sRight = new(1300, 540);

    /// <summary>
    /// The order builds up one match: weapons and power-ups first, then the score, knockouts and
    /// the final minute. The results come last because EndWith finishes the match.
    /// </summary>
    [Fact]
    public void A_Team_Rumble_match_is_played()
    {
        // Shows the state of the gun below the player, such as "RELOADING".
        Game.ProfileManager.isUserModifiedControls = true;
        Game.ProfileManager.isWeaponTextAssistEnabled = true;
        Enter(GeneralSettings.QVTDMId, "teams");
        MeetTheOthers();
        TryKeys();
        // Only the press is posted, so the trigger stays down for the whole three seconds. The
        // PointerUp after it ends the shooting; without it the pointer would still be down in the
        // later steps.
        Step("shoots until it is empty", () => InputQueue.Post(new(InputKind.PointerDown, sRight)), seconds: 3);
        InputQueue.Post(new(InputKind.PointerUp, sRight));
        RecordAfter(5);
        LoseConnection();
        UsePowerUps();
        UseSuper();
        MeetBullets();
        WatchBen();
        // The points are added to those that the team already has.
        Step("the reds score", () => Score("Ben", 30));
        // Counting only these four calls, the lead changes each time: red has 30, blue 110, red 30
        // + 100 = 130, blue 110 + 70 = 180.
        Step("the blues lead", () => Score("Ann", 110));
        Step("the reds lead", () => Score("Ben", 100));
        Step("the blues nearly win", () => Score("Ann", 70));
        Hide();
        foreach (string again in (string[])["", " again"])
        {
            // The first name is the victim, the second the attacker. Each round ends with Ben
            // respawned and his invincibility over, so the second knockout starts from the same
            // state as the first.
            Step($"knocks out Ben{again}", () => KnockOut("Ben", "Mop"));
            RecordAfter(2);
            Step("Ben is back", () => Respawn("Ben"), seconds: 2);
            Step("Ben can be hit", () => EndInvincibility("Ben"));
        }
        Step("a minute is left", () => SetClock(60));
        // Ann gets the knockout and the local player is only the helper, which differs from the
        // rounds with Ben, where he is the attacker himself.
        Step("helps Ann to knock out Cat", () => KnockOut("Cat", "Ann", helper: "Mop"));
        RecordAfter(2);
        Step("Cat is back", () => Respawn("Cat"), seconds: 2);
        foreach (var effect in new[] { PumbleWarPlayerKillEffectStatus.NORMALKILL, PumbleWarPlayerKillEffectStatus.DOMINATIONBY })
        {
            Step("is out", () => KnockOut("Mop", "Cat", effect: effect));
            RecordAfter(2);
            Step("is back", () => Respawn("Mop"), seconds: 2);
            Step("can be hit", () => EndInvincibility("Mop"));
            Step("shoots again", () => Hand.Tap(sRight), seconds: 0.3f);
            // TryKeys has left R down, so in the first round this only releases the key. Only in
            // the second round is it a new press that can reload.
            Press("R");
            RecordAfter(3);
        }
        EndWith(winner: kRed);
        Step("reads who was how good", ShowResults, seconds: 3);
        foreach (string winner in (string[])[Ids.SQUADB, ""])
        {
            // The match was won by red, so the player has seen a defeat. The same screens are now
            // shown for a win of his squad and, with an empty winner id, for a draw.
            Step(winner == "" ? "had nobody won" : "had his team won", () =>
            {
                UIManager.Instance.CloseScreen(ScreenId.TDMVictoryScreenId, playAnimation: false);
                UIManager.Instance.CloseScreen(ScreenId.TDMGameEndStatsScreenId, playAnimation: false);
                // Gives the closed screens a moment to go before the victory screen is queued
                // again. The winner is replaced in between, so the new screen finds the new value.
                App.Advance(0.1f);
                Change(Types.GAME, Ids.GAME, Types.WINNER, new WinnerComp { WinnerSquadId = winner });
                UIManager.Instance.QueuePush(ScreenId.TDMVictoryScreenId);
            });
            RecordAfter(2, 2);
        }
        CloseJournal();
    }

    void LoseConnection()
    {
        foreach (var reason in new[] { DisconnectionReason.EVICT_KICKED, DisconnectionReason.EVICT_HIGH_LATENCY, DisconnectionReason.CONNECTION_FAILED })
        {
            Step($"his line is cut: {reason}", () => PublishEvent(new DisconnectedEvent { Reason = reason }));
            Step("it was a mistake", () =>
            {
                // Both dialogs are closed whatever the reason was, so that neither stays over the
                // match during the next reason or the later steps.
                UIManager.Instance.CloseScreen(ScreenId.DefaultAlertDialogId, playAnimation: false);
                UIManager.Instance.CloseScreen(ScreenId.RejoinAlertScreenId, playAnimation: false);
            });
        }
    }

    /// <summary>
    /// Being down and being knocked out are different here. Whoever is down returns through GetUp,
    /// but KnockOut with respawns: false is final. So all revivals come before the eliminations,
    /// and nobody who is eliminated has to act afterwards.
    /// </summary>
    [Fact]
    public void A_battle_royale_of_squads_is_played()
    {
        Enter(GeneralSettings.QVBRId, "royale");
        TryKeys();
        StartStorms();
        MeetBullets();
        OpenChests();
        UseSlots();
        CallTheSquad();
        Hide();
        foreach (string again in (string[])["", " again"])
        {
            Step($"Ann is down{again}", () => GoDown("Ann"));
            // Writes the position directly instead of walking, so that the player is at Ann's side
            // when F is pressed. The key is only the request; BeginRevival stages the room's
            // answer.
            Step("stands beside her", () => Game.GetMyPWPlayerController()!.Node.WorldPosition = Quorrels.Elements.Find("Ann_Player")!.WorldPosition);
            Press("F");
            Step("she is helped", () => BeginRevival("Ann"));
            Step("she gets up", () => GetUp("Ann"), seconds: 2);
            Step($"is down{again}", () => GoDown("Mop"));
            Press("F");
            Step("Ann helps", () => BeginRevival("Mop"));
            Step("gets up", () => GetUp("Mop"), seconds: 2);
            RecordAfter(5);
        }
        // Records both orders of falling: first the player falls while Ann is already down, then
        // Ann falls while he is. Both get up in a single step, without a revival before it.
        foreach (string[] fallen in (string[][])[["Ann", "Mop"], ["Mop", "Ann"]])
        {
            foreach (string who in fallen) Step($"{who} falls", () => GoDown(who));
            Step("both get up", () => fallen.ToList().ForEach(GetUp), seconds: 2);
            RecordAfter(5);
        }
        // An empty attacker id means that no player did it; the effect names the storm as the
        // cause.
        Step("the storm takes Dan", () => KnockOut("Dan", by: "", respawns: false, effect: PumbleWarPlayerKillEffectStatus.STORMKILL));
        RecordAfter(3);
        Step("knocks out Ben", () => KnockOut("Ben", "Mop", respawns: false));
        RecordAfter(3);
        Step("Ann is out", () => KnockOut("Ann", "Cat", respawns: false));
        RecordAfter(3);
        Step("is out", () => KnockOut("Mop", "Cat", respawns: false));
        RecordAfter(3, 3);
        // The player is out by now, so these buttons switch between the players he watches.
        Tap("Next", "Next", "Prev", "Next");
        Step("Cat is out", () => KnockOut("Cat", "Eve", respawns: false));
        RecordAfter(3);
        EndWith(winner: kGreen);
        CloseJournal();
    }

    [Fact]
    public void A_replay_request_after_Team_Rumble_is_refused_too_late_or_accepted()
    {
        Enter(GeneralSettings.QVTDMId, "again_fight");
        // The room has to have a status before the end of the test, because the screen reacts when
        // an existing status changes, not when the first one arrives.
        Change(Types.GAME, Ids.GAME, Types.STATUS, new Status { CurrentStatus = Statuses.IN_PROGRESS });

        OfferReplay();
        // The second tap does nothing.
        Tap("Offer/Replay", "Offer/Replay");
        Step("the room refuses", () => PublishEvent(new ReplayFailedEvent { ErrorCode = ErrorCode.GAME_FULL }));
        Tap("Positive");

        // Nobody taps this time. The offer has 5.5 seconds left, so the six seconds recorded next
        // outlast it.
        OfferReplay();
        // The offer ends.
        RecordAfter(6);

        OfferReplay();
        Tap("Offer/Replay", "Offer/Replay");
        Step("the lobby opens", () => Change(Types.GAME, Ids.GAME, Types.STATUS, new Status { CurrentStatus = Statuses.LOBBY }));
        CloseJournal();
        // Waits for the change of scene that the LOBBY status sets off. The journal is closed
        // before, so this wait isn't part of it.
        TestGame.Until(() => Scenes.Active == "Scene_Lobby");

        // Can be called repeatedly: a fresh Replay takes back the wishes of the previous offer
        // before the timer and the button are staged. Ann and Ben then wish for a match again,
        // while the player's own wish is left to the taps of the test.
        void OfferReplay()
        {
            Step("is offered another match", () =>
            {
                foreach (string name in (string[])["Mop", "Ann", "Ben"]) Change(Types.PLAYER, name, Types.REPLAY, new Replay());
                Change(Types.GAME, Ids.GAME, Types.TIMER, new Acs.Timer { TimeLeft = 5_500, TimeFull = 10_000 }, Ids.PLAYER_REPLAY_TIMER);
                UIManager.Instance.QueuePush(ScreenId.TDMGameEndReplayButtonID);
            });
            foreach (string name in (string[])["Ann", "Ben"])
                Step($"{name} wants it", () => Change(Types.PLAYER, name, Types.REPLAY, new Replay { IsReplay = true }));
        }
    }

    void TryKeys()
    {
        RecordAfter(1);
        Step("a second is gone", () => SetClock(400));
        Hold("W", "A", "S", "D");
        Step("shoots to the right", () => Hand.Tap(sRight), seconds: 0.3f);
        // R isn't released here. So the next Press("R") only releases it, and doesn't reload.
        Step("reloads", () => InputQueue.Post(new(InputKind.KeyDown, Text: "R")), seconds: 0.4f);
        RecordAfter(0.4f, 0.4f, 3);
        // Both tests call this before their steps hand out power-ups or charge the super weapon,
        // so Q and the number keys are tried without those.
        Press("Q", "1", "2", "3", "Space", "Tab", "Tab", "T", "T");
    }

    /// <summary>Lets bullets hit the local player and others.</summary>
    void MeetBullets()
    {
        var me = Quorrels.Elements.Find("Mop_Player")!.WorldPosition;
        // Puts Ben three units to the right at the same height, which is the direction of sRight,
        // so the next shot is aimed at him.
        Step("Ben comes close", () => StandAt("Ben", me.X + 3, me.Y), seconds: 2);
        // The crosshair shows the hit for a moment only.
        Step("shoots at him", () => Hand.Tap(sRight, rest: 0), seconds: 0.05f);
        RecordAfter(0.08f, 0.08f, 0.3f);
        // The health is what remains, not the damage: Ben drops to 600 and then to 500. The four
        // hits cover the player as attacker, a teammate as attacker, the player as victim and a
        // teammate as victim.
        Step("Ben is hit", () => Hit("Ben", by: "Mop", health: 600), seconds: 0.2f);
        Step("Ben is hit by Ann", () => Hit("Ben", by: "Ann", health: 500), seconds: 0.2f);
        Step("is hit", () => Hit("Mop", by: "Ben", health: 400), seconds: 0.5f);
        Step("Ann is hit", () => Hit("Ann", by: "Cat", health: 300), seconds: 0.2f);
        RecordAfter(2);
    }

    void Hide()
    {
        Step("Ben hides", () => Change(Types.PLAYER, "Ben", Types.PLAYER_ISHIDDEN, new PlayerHidden { isHidden = true }));
        Step("hides", () => Change(Types.PLAYER, "Mop", Types.PLAYER_ISHIDDEN, new PlayerHidden { isHidden = true }));
        Step("both come out again", () =>
        {
            // A new PlayerHidden has isHidden false, so sending it reveals the player.
            foreach (string name in (string[])["Mop", "Ben"]) Change(Types.PLAYER, name, Types.PLAYER_ISHIDDEN, new PlayerHidden());
        });
    }

    /// <summary>Charges the super weapon, takes it, puts it away, takes it again and shoots. All that twice.</summary>
    void UseSuper()
    {
        for (int time = 0; time < 2; time++)
        {
            Step("the super weapon is half charged", () => Charge(50));
            Step("the super weapon is charged", () => Charge(100));
            // Q only asks for the change, and TakeWeapon stages the answer. The charge stays at
            // 100 through all three changes because nothing is fired until the weapon is in his
            // hand for the second time.
            foreach (int slot in (int[])[1, 0, 1])
            {
                Press("Q");
                Step($"has weapon {slot} in his hand", () => TakeWeapon("Mop", slot, charge: 100));
            }
            Step("shoots with it", () => Hand.Tap(sRight), seconds: 0.3f);
            // Returns to weapon 0 without charge, so the second round can charge from 50 again.
            Step("it is empty", () => TakeWeapon("Mop", slot: 0, charge: 0));
        }

        static void Charge(float power) =>
            Change(Types.PLAYER, "Mop", Types.SUPER_WEAPON_PROGRESS, new SuperWeaponProgress("WPN-1-2", requiredPower: 100) { CurrentPower = power });
    }

    /// <summary>Lets Ben shoot, use power-ups and lose the connection, twice.</summary>
    void WatchBen()
    {
        for (int time = 0; time < 2; time++)
        {
            Step("Ben shoots", () => Shoot("Ben", x: 0, y: 1), seconds: 0.2f);
            Step("takes his super weapon", () => TakeWeapon("Ben", slot: 1, charge: 100));
            Step("shoots with it", () => Shoot("Ben", x: 0, y: 1), seconds: 0.2f);
            Step("puts it away", () => TakeWeapon("Ben", slot: 0, charge: 0));
            foreach (string powerUp in (string[])[Powerup.SHIELD, Powerup.MUSHROOM])
            {
                // The power-up is given for five seconds, but the next step takes it away after
                // two by sending an empty name.
                Step($"uses gift {powerUp}", () => GivePowerUp("Ben", powerUp, seconds: 5), seconds: 2);
                Step("it is over", () => GivePowerUp("Ben", ""), seconds: 2);
            }
            Step("he is cut off", () => Change(Types.PLAYER, "Ben", Types.DISCONNECTED, new DisconnectedData { isDisconnected = true }));
            Step("he is back", () => Change(Types.PLAYER, "Ben", Types.DISCONNECTED, new DisconnectedData()));
        }
    }

    /// <summary>Starts two storms, whose safe zones lie on opposite sides of the map.</summary>
    void StartStorms()
    {
        foreach (int middle in (int[])[30, -30])
        {
            Step($"the storm will spare what lies around {middle}", () =>
            {
                // The centre is sent in thousandths of a unit: 30 becomes 30,000 and -30 becomes
                // -30,000. The second storm overwrites the first, as both belong to the same game
                // entity.
                Change(Types.GAME, Ids.GAME, Types.STORM, new StormComp { StartingRadius = 60, Speed = 5, CenterX = middle * 1000, TotalWaves = 3 });
                SetStormTimers(waveSeconds: 9, cooldownSeconds: 0);
            });
            Step("it rests", () => SetStormTimers(waveSeconds: 0, cooldownSeconds: 9));
        }

        // Sets both timers each time, so that one runs while the other is at zero. If only one
        // were set, the other would keep its value from the previous phase.
        static void SetStormTimers(int waveSeconds, int cooldownSeconds)
        {
            SetTimer(Ids.STORM_WAVE_TIMER, waveSeconds);
            SetTimer(Ids.STORM_COOLDOWN_TIMER, cooldownSeconds);
        }

        // The timers share one component type on the game entity, and only the id tells them
        // apart. Times are in milliseconds: 9 seconds become 9,000 of a full 10,000.
        static void SetTimer(string id, int seconds) =>
            Change(Types.GAME, Ids.GAME, Types.TIMER, new Acs.Timer { TimeLeft = 1000 * seconds, TimeFull = 10_000 }, id);
    }

    /// <summary>Picks up and uses power-ups of a team match, some of them twice.</summary>
    void UsePowerUps()
    {
        foreach (string powerUp in (string[])
            [Powerup.GRENADE, Powerup.HEALTH, Powerup.SPEED, Powerup.GRENADE, Powerup.SHIELD, Powerup.AMMO, Powerup.MUSHROOM, Powerup.SPEED, Powerup.SHIELD])
        {
            PickUp(powerUp, isLoot: false, () => GivePowerUp("Mop", powerUp));
            Step("holds E", () => InputQueue.Post(new(InputKind.KeyDown, Text: "E")), seconds: 0.4f);
            Step("lets go", () => InputQueue.Post(new(InputKind.KeyUp, Text: "E")));
            // A grenade is done once it is thrown. The others work for a while, so they are staged
            // as running, and the player walks meanwhile.
            if (powerUp != Powerup.GRENADE)
            {
                Step("it works", () => GivePowerUp("Mop", powerUp, seconds: 5), seconds: 2);
                Hold("W");
            }
            // Empties the player's hands, so that the next round begins without a power-up.
            Step("it is over", () => GivePowerUp("Mop", ""));
        }
    }

    /// <summary>Picks up and uses power-ups of a battle royale: first loot, then power-ups of the map.</summary>
    void UseSlots()
    {
        foreach (bool isLoot in (bool[])[true, false])
        {
            // Each power-up is paired with the key of its slot, and is used before the next one is
            // picked up.
            foreach (var (powerUp, key) in ((string, string)[])[(Powerup.SPEED, "1"), (Powerup.HEALTH, "2"), (Powerup.GRENADE, "3")])
            {
                PickUp(powerUp, isLoot, () => FillSlot("Mop", powerUp));
                Hold(key);
                Press(key);
            }
            RecordAfter(6);
        }
    }

    /// <summary>Lets a power-up appear, runs to it, picks it up and returns.</summary>
    /// <param name="isLoot">True if a knocked-out player has dropped the power-up, false if it appears at one of the map's spawners.</param>
    /// <param name="take">Reports that the player now has the power-up.</param>
    void PickUp(string powerUp, bool isLoot, Action take)
    {
        const string kSpawnerId = "1", kKnockOutTag = "lt";
        const int kDropDistance = 4000; // in thousandths of a unit
        var me = Game.GetMyPWPlayerController()!.Node;
        var here = me.WorldPosition;
        var spawner = new PowerUpSpawner { powerUpType = powerUp };
        // Loot gets an id of its own for each kind of power-up, while the map's items all come
        // from the same spawner.
        string id = isLoot ? $"loot{powerUp}" : kSpawnerId;
        Step($"gift {powerUp} is there", () =>
        {
            // Loot is a new entity each time. The map's spawner appears only if the state doesn't
            // have it yet; after that, only its content changes.
            if (isLoot)
            {
                // The drop lies four units to the right of the player. At X = 2.5 this gives 2,500
                // + 4,000 = 6,500; the cast cuts off what is smaller than a thousandth.
                var source = new Center { x = (int)(1000 * here.X) + kDropDistance, y = (int)(1000 * here.Y) };
                Appear(Types.SPAWNER, id, (Types.POWERUP_SPAWNER, spawner), (Types.TAG, new TagData { tagId = kKnockOutTag }), (Types.CENTER, source));
            }
            else if (Game.GameData.State.FindOne(Types.SPAWNER, id) is null) Appear(Types.SPAWNER, id, (Types.POWERUP_SPAWNER, spawner));
            else Change(Types.SPAWNER, id, Types.POWERUP_SPAWNER, spawner);
        }, seconds: 2);
        Step("runs to it", () =>
        {
            // Relies on the two seconds of the previous step, in which the item has to become
            // pickable. If there is none, First throws and the test fails here.
            var item = Scenes.FindAll<PickableItem>().First(item => item.Pickable);
            me.WorldPosition = item.Node.WorldPosition;
        }, seconds: 0.3f);
        Step("has it", () =>
        {
            // Loot disappears as a whole. The spawner stays and is only emptied, so the next call
            // finds it in the state and refills it.
            if (isLoot) Vanish(Types.SPAWNER, id);
            else Change(Types.SPAWNER, id, Types.POWERUP_SPAWNER, new PowerUpSpawner());
            take();
            me.WorldPosition = here;
        });
    }

    /// <summary>Sends a call to the squad and receives others. Some of them mark a place or the caller. Calls of other squads aren't shown.</summary>
    void CallTheSquad()
    {
        Tap("Buttons/Ping");
        TapOn("Help!");
        // Ann's calls stay visible until this timer is removed.
        ApplyChanges(Changed(Types.PLAYER, "Ann", (Types.TIMER, Ids.IN_GAME_PING_MESSAGE_TIMER, new Acs.Timer { TimeLeft = 9000, TimeFull = 9000 })));
        foreach (var (name, call) in ((string, string)[])[("Mop", "PCHAT-003"), ("Ann", "PCHAT-004"), ("Ann", "PCHAT-009"), ("Ben", "PCHAT-001")])
        {
            // The text is looked up by id in the client's own list of calls, so every id used here
            // must exist there.
            Step($"{name} calls {call}", () => PublishEvent(new PingMsgEvent
            {
                PingMessage = new() { PlayerId = new(name), Id = call, Message = PingChatManager.GetInstance().GetItemById(call)!.Description },
            }));
        }
        RecordAfter(3);
        // A timer without data is removed.
        Step("Ann has called long enough", () => ApplyChanges(Changed(Types.PLAYER, "Ann", (Types.TIMER, Ids.IN_GAME_PING_MESSAGE_TIMER, null))), seconds: 8);
    }

    /// <summary>
    /// Must run while the player can move freely, since it places him at each chest in turn and
    /// puts him back at the end.
    /// </summary>
    void OpenChests()
    {
        var me = Game.GetMyPWPlayerController()!.Node;
        var here = me.WorldPosition;
        List<string> opened = [];
        // The list is made before the loop, so changes to the scene while chests open can't
        // disturb the iteration.
        foreach (var chest in Scenes.FindAll<LootBoxZone>().ToList())
        {
            Step("runs to a chest", () => me.WorldPosition = chest.Node.WorldPosition, seconds: 2);
            opened.Add(chest.lootBoxId);
            // The component holds all chests opened so far, not just the new one: first [a], then
            // [a, b]. Each message gets its own copy of the ids, so adding to the list later
            // doesn't alter one already sent.
            Step("it is open", () => Change(Types.GAME, Ids.GAME, Types.OPENED_LOOT_BOXES, new OpenedLootBoxes { ids = [.. opened] }));
        }
        me.WorldPosition = here;
    }
}
