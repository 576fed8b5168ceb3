using Protocol.Rooms;

namespace Client;

/// <summary>Answers questions about the room of a shooter match, and stores power-ups for a rejoin.</summary>
public static class ShooterQueries
{
    const string kRedSquad = Ids.SQUADR;
    const string powerUpSlotSaveKey = "pwslt";

    static readonly string[] sSavedPowerUps = [Powerup.AMMO, Powerup.SPEED, Powerup.HEALTH, Powerup.GRENADE];

    static bool sIsHidden;
    static int sHealth = 1;

    static ILocalStorage Store => LocalStorage.Instance;

    extension(GameManager game)
    {
        public bool IsBRGameMode() => game.IsACS() && game.Mode == GameMode.BATTLE_ROYALE;
        public bool IsTDMGameMode() => game.IsACS() && game.Mode == GameMode.QUORREL;
        public bool IsRumbleGameMode() => game.GameData.State.GeneralSettings()?.IsRumbleGameMap() == true;

        public bool IsSquadBRGameMode() => game.GameData.State.GeneralSettings()?.IsSquadBRGameMode() == true;

        /// <summary>True if the colours of the teams are swapped: the local player is in the red squad, but their own side is always shown in blue.</summary>
        public bool isSwitchTeamColor
        {
            get
            {
                State? room = game.GameData.State;
                if (room.GetPumbleWarTDMDetails() is not { isMyTeamBlue: true }) return false;
                Actor? me = room.MyPlayer();
                return !me.IsSpectator() && me.PlayerIds()?.SquadId == kRedSquad;
            }
        }

        /// <summary>True while the local player stands in a bush in a scene without a room.</summary>
        public bool IsHidden
        {
            get => sIsHidden;
            set => sIsHidden = value;
        }

        /// <summary>Health that a bush restores per second in a scene without a room.</summary>
        public int iHealth
        {
            get => sHealth;
            set => sHealth = value;
        }

        public bool CanEarnTrophyOnQuit(GameMode mode, bool isAlive) => mode == GameMode.BATTLE_ROYALE && !isAlive;

        public PWPlayerController? GetMyPWPlayerController() => game.GetPWPlayerController(game.GameData.State.MyPlayer()?.Id);

        /// <summary>A player's character, also while they are knocked out. Null before it is created and once the winners are shown.</summary>
        public PWPlayerController? GetPWPlayerController(string? playerId) =>
            PlayerControl.Find(game.GameObjectData.PWPlayerDict, playerId) as PWPlayerController;

        public void SavePowerUpSlotCount(string? powerUpType, int slotCount)
        {
            if (game.GetPowerUpTypeKey(powerUpType) is { Length: > 0 } key) Store.SetInt(powerUpSlotSaveKey + key, slotCount);
        }

        public int GetPowerUpSlotCount(string? powerUpType) =>
            game.GetPowerUpTypeKey(powerUpType) is { Length: > 0 } key ? Store.GetIntOrDefault(powerUpSlotSaveKey + key) : 0;

        public string GetPowerUpTypeKey(string? powerUpType) => powerUpType switch
        {
            Powerup.AMMO => "am",
            Powerup.SPEED => "sp",
            Powerup.HEALTH => "hl",
            Powerup.GRENADE => "gr",
            _ => "",
        };

        public void ClearPowerUpSlotCounts()
        {
            foreach (string type in sSavedPowerUps) Store.DeleteKey(powerUpSlotSaveKey + game.GetPowerUpTypeKey(type));
        }
    }
}
