using Engine;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using static Client.Tests.StagedActors;
using Acs = Protocol.Rooms.Acs;
using PlayerRole = Protocol.Rooms.PlayerRole;

namespace Client.Tests;

/// <summary>The lobby before a match: players come and go, the host changes the settings, and the match begins.</summary>
public sealed class LobbyJournalTests : StagedMatch
{
    const string kLobby = "Scene_ClassicLobby", kSquadLobby = "Scene_Lobby";

    /// <summary>Id of the timer that runs until the next status of an actor-component room.</summary>
    const string kStatusTimer = "t";

    static Game Room => Game.GameData.Game!;

    /// <summary>True if the tour of the host's room is shown.</summary>
    bool mSeesTour;

    [Theory]
    [InlineData("host", false, "lobby_host")]
    [InlineData("guest", false, "lobby_guest")]
    [InlineData("guest", true, "lobby_public")]
    [InlineData("watcher", false, "lobby_watcher")]
    public void Players_wait_in_a_classic_lobby_choose_a_mode_and_start_the_match(string myRole, bool isPublic, string journal)
    {
        Enter(myRole, isPublic, journal);
        Hold("A", "D");
        Step("Cat comes", () => Come("Cat"));
        Step("Ann speaks", () => PublishEvent(new NewChatEvent { PlayerChat = new() { PlayerId = new("Ann"), Message = "Boo" } }));
        Step("Ann sulks", () => PublishEvent(new AnimationDataEvent
        {
            AnimationData = new() { Type = AnimationType.EMOTE, PlayerId = new("Ann"), ReactionEmojiId = 3 },
        }));
        Tap("Emote");
        Tap("Emote1");
        LookAt("Mode", "MapChoice", "Rules", "Share", "Invite", "Info", "Furniture");
        if (myRole == "host") KickSomebody();
        Step("Dan comes", () => Come("Dan"));
        Step("Cat leaves", () => Leave("Cat"));
        Step("Eve comes", () => Come("Eve"));
        Step("three watch", () =>
        {
            Room.SpectatorCount = 3;
            PublishEvent(new SpectatorCountUpdatedEvent());
        });
        if (myRole == "host") OpenToStrangers();
        ChangeSettings("they will play hide and seek", rules => rules.Mode = GameMode.HIDE_N_SEEK);
        ChangeSettings("they will break out", rules =>
        {
            rules.Mode = GameMode.COPS_N_ROBBERS;
            rules.Map = GameMap.PRISON;
        }, seconds: 3);
        ChangeSettings("they run faster", rules =>
        {
            rules.IsDefault = false;
            rules.PlayerSpeed = 1.5f;
        });
        ChangeSettings("the room is locked, its code a secret", rules => rules.LockRoom = rules.HideRoomCode = true);
        ChangeSettings("it is open again", rules => rules.LockRoom = rules.HideRoomCode = false);
        if (myRole == "host") StartWithoutAnn();
        Step("his line was cut", () => PublishEvent(new FullStateRefreshEvent()));
        Tap(myRole == "watcher" ? "Join" : "StartButton");
        Turn(GameStatus.LOBBY, GameStatus.STARTING_MATCH, seconds: 5.5f);
        RecordAfter(1);
        Step("Dan leaves", () => Leave("Dan"));
        Turn(GameStatus.LOBBY, next: null, seconds: 0);
        Step("Dan is back", () => Come("Dan"));
        Turn(GameStatus.LOBBY, GameStatus.STARTING_MATCH, seconds: 2.5f);
        Turn(GameStatus.STARTING_MATCH, GameStatus.MATCH_INIT, seconds: 4.5f);
        RecordAfter(1, 1, 1);
        CloseJournal();
        Room.GameStatus = GameStatus.MATCH_INIT;
        PublishEvent(new GameStatusUpdatedEvent());
        TestGame.Until(() => Scenes.Active == "QZ_GameScene");
    }

    /// <summary>Tries twice to make the room public. The host cancels the first time with the button Positive, and confirms the second time.</summary>
    void OpenToStrangers()
    {
        foreach (string answer in (string[])["Positive", "Negative"]) Tap("Privacy", answer);
    }

    /// <summary>Starts the match while Ann is still at the results of the last one. The host confirms this with the button Negative.</summary>
    void StartWithoutAnn()
    {
        var ann = Room.FindPlayer("Ann")!;
        // With Gus, there are enough players without Ann.
        Step("Gus comes", () => Come("Gus"));
        Step("Ann is late", () =>
        {
            ann.InGameStatus = PlayerInGameStatus.IN_GAME_END;
            PublishEvent(new PlayerAvatarUpdatedEvent());
        });
        Tap("StartButton", "Negative");
        Step("she is there", () =>
        {
            ann.InGameStatus = PlayerInGameStatus.IN_GAME;
            PublishEvent(new PlayerAvatarUpdatedEvent());
        });
    }

    /// <summary>The tour leads the host to the wardrobe and the tablet. Once it is over, they can still be used.</summary>
    [Fact]
    public void A_new_host_gets_a_tour_of_the_private_room()
    {
        mSeesTour = true;
        Enter("host", isPublic: false, "lobby_tour");
        Tap("TourNext", "TourNext", "TourNext");
        Use("wdrb1/Look");
        // Enter does the same as TourNext.
        Press("Enter", "Enter");
        Use("tblt1/Look");
        RecordAfter(2);
        Use("wdrb1/Look");
        // The wardrobe is still open: a message about pets had covered it and was closed instead.
        Press("Escape");
        // While the match is about to begin, the wardrobe doesn't open. If the match is called off, the player can open it again.
        Turn(GameStatus.STARTING_MATCH, GameStatus.MATCH_INIT, seconds: 4.5f);
        Tap("wdrb1/Look");
        Turn(GameStatus.LOBBY, next: null, seconds: 0);
        Tap("wdrb1/Look");
        Press("Escape");
        // A friend in front of the wardrobe gets the tap.
        Step("Ann steps before the wardrobe", () => Stand("Ann", new(0, -3)));
        Tap("wdrb1/Look");
        Step("Ann steps aside", () => Stand("Ann", new(-6, -3)));
        Tap("wdrb1/Look");
        Press("Escape");
        Step("the season pass opens", MenuMusic.PlaySeason);
        Step("the season pass closes", MenuMusic.EndSeason);
        CloseJournal();

        static void Stand(string name, System.Numerics.Vector2 fromWardrobe) =>
            Game.GameObjectData.PlayersDict[name].SpawnAt(Quorrels.Elements.Find("wdrb1/Look")!.WorldPosition + fromWardrobe, withAnimation: false);

        void Use(string thing)
        {
            var place = Quorrels.Elements.Find(thing)!.WorldPosition;
            Step($"walks up to {thing}", () => Game.GetMyPlayerController()!.SpawnAt(place - new System.Numerics.Vector2(0, 1), withAnimation: false));
            Tap(thing);
            Press("Escape");
        }
    }

    /// <summary>The lobby of actor-component rooms, in which shooter and Pool Party matches begin.</summary>
    [Theory]
    [InlineData("host", false, "squads_host")]
    [InlineData("guest", true, "squads_public")]
    [InlineData("watcher", false, "squads_watcher")]
    public void Players_wait_in_the_lobby_of_an_actor_component_room_and_start_the_match(string myRole, bool isPublic, string journal)
    {
        ReadHeroes();
        EnterSquads(myRole, isPublic, journal);
        Hold("A", "D");
        Step("Cat comes", () => AppearAs("Cat"));
        Step("Ann speaks", () => PublishEvent(new NewChatEvent { PlayerChat = new() { PlayerId = new("Ann"), Message = "Boo" } }));
        SendEmote("Ann");
        Tap("Emote");
        Tap("Emote1");
        LookAt("Mode", "Rules", "Share", "Invite", "Info");
        Step("Cat leaves", () =>
        {
            Vanish(Types.PLAYER, "Cat");
            PublishEvent(new PlayerLeftEvent { Id = "Cat" });
        });
        Step("Eve comes", () => AppearAs("Eve"));
        Step("two watch", () =>
        {
            foreach (string name in (string[])["Fay", "Gus"]) Appear(Types.SPECTATOR, name);
            PublishEvent(new SpectatorCountUpdatedEvent());
        });
        foreach (bool isLocked in new[] { true, false })
        {
            Step(isLocked ? "the room is locked" : "it is open again", () =>
            {
                var rules = SquadRules(isPublic);
                rules.LockRoom = isLocked;
                rules.HideRoomCode = isLocked;
                Change(Types.GAME, Ids.GAME, Types.GENERAL_SETTINGS, rules);
            });
        }
        if (myRole == "host") DeclineToLeaveOthersBehind();
        Step("his line was cut", () => PublishEvent(new FullStateRefreshEvent()));
        if (myRole == "host") StartWithTooMany();
        Tap(myRole == "watcher" ? "Join" : "StartButton");
        TurnSquads("is near", Statuses.LOBBY, Statuses.STARTING, milliseconds: 5_500);
        RecordAfter(1);
        TurnSquads("is far again", Statuses.LOBBY, next: "", milliseconds: 0);
        TurnSquads("is near again", Statuses.LOBBY, Statuses.STARTING, milliseconds: 2_500);
        TurnSquads("begins", Statuses.STARTING, Statuses.IN_PROGRESS, milliseconds: 4_500);
        RecordAfter(1, 1, 1);
        CloseJournal();
    }

    /// <summary>Tries to start the match. The room refuses, as it does if there are too many players for the mode.</summary>
    void StartWithTooMany()
    {
        Tap("StartButton");
        Step("the room refuses", () => Game.SFS.OnServerResponse(RoomHandleCommands.EXTRA_PLAYER_RESPONCE, new()));
    }

    /// <summary>
    /// Tries twice to start the match: first Ann can't pay the fee, then Gus is still at the results. Each time the host is asked whether to start without
    /// that player, and declines with the button Positive.
    /// </summary>
    void DeclineToLeaveOthersBehind()
    {
        Step("Ann can't pay", () => ApplyChanges(Changed(Types.PLAYER, "Ann", (Types.NO_TICKET, Id: null, new NoTicket()))));
        Tap("StartButton", "Positive");
        // A component without data is removed, so Ann can pay again.
        Step("she can, and Gus is late", () => ApplyChanges(Changed(Types.PLAYER, "Ann", (Types.NO_TICKET, Id: null, Data: null)),
            Changed(Types.GAME, Ids.GAME, (Types.MAY_FOLLOW, Id: null, new MayFollow { names = ["Gus"] }))));
        Tap("StartButton", "Positive");
        Step("Gus is there", () => Change(Types.GAME, Ids.GAME, Types.MAY_FOLLOW, new MayFollow()));
    }

    void TurnSquads(string what, string status, string next, int milliseconds) => Step($"the match {what}", () =>
    {
        Change(Types.GAME, Ids.GAME, Types.TIMER, new Acs.Timer { TimeLeft = milliseconds, TimeFull = milliseconds }, kStatusTimer);
        Change(Types.GAME, Ids.GAME, Types.STATUS, new Status { CurrentStatus = status, NextStatus = next, TimerId = kStatusTimer });
        // The room sends the settings again with each status.
        Change(Types.GAME, Ids.GAME, Types.GENERAL_SETTINGS, SquadRules(Game.IsPublic()));
        PublishEvent(new GameStatusUpdatedEvent());
    });

    static void AppearAs(string name)
    {
        Appear(Types.PLAYER, name, (Types.PLAYER_IDS, new PlayerIds { SEId = name }), (Types.AVATAR, new Acs.Avatar { Name = name }),
            (Types.POSITION, new Acs.Position()));
        PublishEvent(new PlayerJoinedEvent { Id = name });
    }

    static GeneralSettings SquadRules(bool isPublic) => new()
    {
        mode = GeneralSettings.QVTDMId,
        map = GeneralSettings.PWMapId,
        code = "BOOTS",
        isPublic = isPublic,
        minNeeded = 3,
        maxPlayers = 6,
        refreshRate = 10,
        playerSpeed = 1,
    };

    void EnterSquads(string myRole, bool isPublic, string journal)
    {
        Game.GetMyProfile().OstraEngineShortId = "Mop";
        Game.GameData.State = new State();
        var game = Add(Types.GAME, Ids.GAME);
        Give(game, Types.GENERAL_SETTINGS, SquadRules(isPublic));
        Give(game, Types.HOST, new Host { HostId = myRole == "host" ? "Mop" : "Ann" });
        Give(game, Types.STATUS, new Status { CurrentStatus = Statuses.LOBBY, TimerId = kStatusTimer });
        Give(game, Types.TIMER, new Acs.Timer(), kStatusTimer);
        foreach (string name in (string[])["Mop", "Ann"])
        {
            bool isSpectator = myRole == "watcher" && name == "Mop";
            var guest = Add(isSpectator ? Types.SPECTATOR : Types.PLAYER, name);
            Give(guest, Types.PLAYER_IDS, new PlayerIds { SEId = name });
            Give(guest, Types.AVATAR, new Acs.Avatar { Name = name });
            Give(guest, Types.POSITION, new Acs.Position());
        }
        Game.GameData.State.ReComputeCache("Mop");
        Open(kSquadLobby, IsLobbyOpen, journal);
    }

    static bool IsLobbyOpen() => LobbyLoader.GetInstance() is { IsShowingLoading: false } && Game.PlayerCanvasMode == PlayerCanvasMode.eLobby;

    /// <summary>Taps each button and closes what it has opened.</summary>
    void LookAt(params string[] buttons)
    {
        foreach (string button in buttons)
        {
            Tap(button);
            if (UIManager.Instance.GetTopScreen() is not null) Press("Escape");
        }
    }

    void KickSomebody()
    {
        Tap("Chat", "KickTab", "KickRow", "Vote");
        Press("Escape");
    }

    void ChangeSettings(string what, Action<GameSettings> change, float seconds = 0.9f) => Step(what, () =>
    {
        change(Room.GameSettings!);
        PublishEvent(new GameSettingsUpdatedEvent());
    }, seconds);

    void Turn(GameStatus status, GameStatus? next, float seconds) => Step(next is null ? "they wait on" : $"{next} is near", () =>
    {
        Room.GameStatus = status;
        Room.NextStatus = next;
        Room.Timers = TimersOf((TimerType.STATUS_CHANGE_IN, seconds));
        PublishEvent(new GameStatusUpdatedEvent());
    });

    static void Come(string name)
    {
        Room.PlayersInclGameEnd!.Add(Guest(name));
        PublishEvent(new PlayerJoinedEvent { Id = name });
    }

    static void Leave(string name)
    {
        Room.PlayersInclGameEnd!.RemoveAll(player => player.Id == name);
        PublishEvent(new PlayerLeftEvent { Id = name });
    }

    void Enter(string myRole, bool isPublic, string journal)
    {
        if (!mSeesTour) GameManager.SetCustonLobbyOnboarding(isDone: true);
        var me = Guest("Mop");
        me.IsHost = myRole == "host";
        if (myRole == "watcher")
        {
            me.IsSpectator = true;
            me.InGameStatus = PlayerInGameStatus.SPECTATING;
        }
        var ann = Guest("Ann");
        ann.IsHost = !me.IsHost;
        Game.GameData.Game = new Game
        {
            GameId = "room",
            Code = "BOOTS",
            GameStatus = GameStatus.LOBBY,
            RefreshRate = 10,
            GameSettings = new()
            {
                IsDefault = true,
                IsPublic = isPublic,
                Mode = GameMode.MURDER_MYSTERY,
                Map = GameMap.MANSION,
                MinPlayers = 4,
                MinPlayersToAutoStart = 5,
                MaxPlayers = 10,
                PlayerSpeed = 1,
            },
            PlayersInclGameEnd = [me, ann],
            Timers = [],
        };
        Open(kLobby, IsLobbyOpen, journal);
    }

    /// <summary>Makes a player whose spawn point and colour depend on the first letter of the name, and so are always the same.</summary>
    static Player Guest(string name) => new()
    {
        Id = name,
        IsMe = name == "Mop",
        InGameStatus = PlayerInGameStatus.IN_GAME,
        PlayerRole = PlayerRole.PUMBLE,
        SpawnIndex = name[0] % 10,
        Avatar = new() { DisplayName = name, Color = name[0] % 8, Pet = "IGP-002" },
        Timers = [],
    };
}
