namespace Protocol.Rooms;

/// <summary>Settings of an actor-component room: mode, map, number of players and how to compensate for slow connections.</summary>
public sealed class GeneralSettings : Payload
{
    public const string MansionMapId = "MS";
    public const string PrisonMapId = "PR";
    public const string SquidRoyaleMapId = "SR";
    public const string SquidIslandMapId = "IL";
    public const string DPGMapId = "DPG";

    /// <summary>Id of the Pumble War map, and also of the mode with this name.</summary>
    public const string PWMapId = "PW";
    public const string MumbaiMapId = "MB";
    public const string MumbaiBRMapId = "MB_BR";
    public const string DelhiBRMapId = "DH";
    public const string RumbleMapId = "RC";
    public const string MurderMysteryModeId = "MM";
    public const string HideAndSeekModeId = "HS";
    public const string CopsAndRobberModeId = "CR";

    /// <summary>Not used by <see cref="Mode"/>, where a battle royale has the id <see cref="QVBRId"/>.</summary>
    public const string BattleRoyaleModeId = "SR";
    public const string SquidIslandModeId = "SI";
    public const string DPGModeId = "DPG";
    public const string QVTDMId = "QVTDM";
    public const string QVBRId = "QVBR";

    /// <summary>Id of the zombie mode and of its map.</summary>
    public const string ZomdId = "ZOMD";
    public const string TeamSwitchingId = "ict";
    public const string AutoAimRangeMultiplierId = "aam";
    public const string PTBButtonCoolTimerId = "ptbbct";
    public const string PTBAutoPassTimerId = "ptbapt";

    // The next three fields are never sent.
    public bool IsDefault = true;
    public bool HideRoomCode;
    public bool IsGameEvent;
    public bool LockRoom;
    public string GameId = "";
    public string MatchId = "";
    public string SessionId = "";
    public string BucketId = "";
    public string mode = "";
    public string map = "";
    public string code = "";
    public string eventId = "";

    /// <summary>Factor of the usual walking speed.</summary>
    public double playerSpeed;

    /// <summary>Number of players below which a countdown to the match is cancelled.</summary>
    public int minNeeded;
    public int maxPlayers;

    /// <summary>Number of players at which the countdown to the match begins. In a private room, the host must have started the match as well.</summary>
    public int minAutoStart;

    /// <summary>Number of times per second that clients and the room send positions.</summary>
    public int refreshRate;

    /// <summary>A <see cref="VoiceChat"/> as a number.</summary>
    public int voiceChat;
    public bool isPublic;
    public List<int> VoiceChannels = [];
    public VoiceChannelType defaultVoiceChannel = VoiceChannelType.ALL;

    /// <summary>Number of rounds of Coin Frenzy in which players see the choices of the others.</summary>
    public int tutorialRounds = 5;

    /// <summary>
    /// Seconds for which players see the choices of the others. The time is divided by the number of the round, so it is half as long in the second round. In
    /// the first round, players see the choices until the end.
    /// </summary>
    public double tutorialDelay = 0.2;

    // Latencies are in milliseconds. The first three settings would slow down players with a slow connection, but clients don't use them.
    public int latencyThresholdForSpeedCompensation;

    /// <summary>Smallest share of the usual speed to which a player would be slowed down.</summary>
    public float minLatencySpeedMultiplier;

    /// <summary>Latency that would be divided by the player's own to get the share of the usual speed.</summary>
    public int latencySpeedFactor;
    public int registerKillLatencyThreshold;
    public int bulletFireCompensationLatency;
    public bool TeamSwitching;
    public float AutoAimRangeMultiplier = 1;
    public double ptbButtonCoolTimer;
    public double ptbAutoPassTimer;

    public GeneralSettings()
    {
    }

    public GeneralSettings(KeyValues sfsObj) => Read(sfsObj);

    public GameMode Mode
    {
        get => mode switch
        {
            DPGModeId => GameMode.DEVIL_PLAYGROUND,
            PWMapId => GameMode.PUMBLE_WAR,
            QVTDMId => GameMode.QUORREL,
            QVBRId => GameMode.BATTLE_ROYALE,
            ZomdId => GameMode.ZOMBIE_MODE,
            _ => GameMode.NONE,
        };
        set => mode = value switch
        {
            GameMode.DEVIL_PLAYGROUND => DPGModeId,
            GameMode.PUMBLE_WAR => PWMapId,
            GameMode.BATTLE_ROYALE => QVBRId,
            GameMode.ZOMBIE_MODE => ZomdId,
            _ => QVTDMId,
        };
    }

    public GameMap Map
    {
        get => MapOf(map);
        set => map = value switch
        {
            GameMap.DEVIL_PLAYGROUND => DPGMapId,
            GameMap.MUMBAI_MAP => MumbaiMapId,
            GameMap.MUMBAI_BR => MumbaiBRMapId,
            GameMap.DELHI_BR => DelhiBRMapId,
            GameMap.RUMBLE_CITY => RumbleMapId,
            GameMap.ZOMBIE_MAP => ZomdId,
            _ => PWMapId,
        };
    }

    /// <summary>The map with this id; NONE if the id is unknown.</summary>
    public static GameMap MapOf(string? id) => id switch
    {
        DPGMapId => GameMap.DEVIL_PLAYGROUND,
        PWMapId => GameMap.PUMBLE_WAR,
        MumbaiMapId => GameMap.MUMBAI_MAP,
        MumbaiBRMapId => GameMap.MUMBAI_BR,
        DelhiBRMapId => GameMap.DELHI_BR,
        RumbleMapId => GameMap.RUMBLE_CITY,
        ZomdId => GameMap.ZOMBIE_MAP,
        _ => GameMap.NONE,
    };

    public GeneralSettings Clone() => (GeneralSettings)MemberwiseClone();

    public bool IsTDMGameMode() => Mode == GameMode.QUORREL;
    public bool IsBRGameMode() => Mode == GameMode.BATTLE_ROYALE;
    public bool IsRumbleGameMap() => map == RumbleMapId;

    /// <summary>Whether this is a battle royale in squads, judged by the first player's squad. Members who have left count, too.</summary>
    public bool IsSquadBRGameMode()
    {
        if (mode != QVBRId || GameData.Current.State is not { } state) return false;
        Actor? first = state.FindAll(Types.PLAYER).FirstOrDefault();
        var ids = first?.FindOne<PlayerIds>(Types.PLAYER_IDS);
        var squad = ids is null ? null : state.FindOne(Types.SQUAD, ids.SquadId)?.FindOne<Squad>(Types.SQUAD_COMP);
        return squad is not null && squad.Players.Count + squad.LeftPlayers.Count > 1;
    }

    protected override void Walk(Fields fields)
    {
        fields.Text("gid", ref GameId);
        fields.Text("mid", ref MatchId);
        fields.Text("ssid", ref SessionId);
        fields.Text("bid", ref BucketId);
        fields.Text("md", ref mode);
        fields.Text("mp", ref map);
        fields.Text("cd", ref code);
        fields.Text("eid", ref eventId);
        fields.Double("ps", ref playerSpeed);
        fields.Int("mn", ref minNeeded);
        fields.Int("mx", ref maxPlayers);
        fields.Int("ms", ref minAutoStart);
        fields.Int("hz", ref refreshRate);
        fields.Int("vc", ref voiceChat);
        fields.Bool("pub", ref isPublic);
        fields.Ints("vct", ref VoiceChannels);
        // If no channel was sent, the default stays.
        if (fields.IsWriting || fields.Object.Has("dvc")) fields.Enum("dvc", ref defaultVoiceChannel);
        fields.Double("tutdl", ref tutorialDelay);
        fields.Int("tutrnd", ref tutorialRounds);
        fields.Double(PTBButtonCoolTimerId, ref ptbButtonCoolTimer);
        fields.Double(PTBAutoPassTimerId, ref ptbAutoPassTimer);
        fields.Bool("il", ref LockRoom);
        fields.Int("ltsc", ref latencyThresholdForSpeedCompensation);
        fields.Float("mlsm", ref minLatencySpeedMultiplier);
        fields.Int("lsf", ref latencySpeedFactor);
        fields.Int("rklt", ref registerKillLatencyThreshold);
        fields.Int("bfcl", ref bulletFireCompensationLatency);
        fields.Bool(TeamSwitchingId, ref TeamSwitching);
        fields.Float(AutoAimRangeMultiplierId, ref AutoAimRangeMultiplier);
    }
}
