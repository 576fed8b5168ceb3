/*
 * Gives typed access to the components stored on an actor. Most methods pair a component class
 * with its type constant and hand both to FindOne, adding a component id where one actor can hold
 * several of the same type. The rest build on those lookups and reduce a component to a single
 * value with a fallback. Nothing is cached here, so a result reflects the actor at the time of the
 * call. PlayerQueries and SquadQueries derive allies, ranks and names from these reads, and
 * StateSenders checks some of them before it sends.
 */
using Protocol.Rooms;
using Acs = Protocol.Rooms.Acs;

namespace Client;

/// <summary>Reads the components of players and other actors. If a component is missing, most methods return null, 0 or an empty text.</summary>
public static class ActorComponents
{
    /// <summary>Id of the component with the points of the current round. The points of a whole game have the id of the game.</summary>
    const string kThisRound = "cr";

    /// <summary>
    /// The SquadId in here decides who is allied: ArePlayerAllies compares it for two actors, and a
    /// missing or empty one means no allies.
    /// </summary>
    public static PlayerIds? PlayerIds(this Actor? actor) => actor.FindOne<PlayerIds>(Types.PLAYER_IDS);
    public static Acs.Avatar? Avatar(this Actor? actor) => actor.FindOne<Acs.Avatar>(Types.AVATAR);
    public static PlayerGame? PlayerGame(this Actor? actor) => actor.FindOne<PlayerGame>(Types.PLAYERGAME);
    /// <summary>
    /// Data that says whether the player is disconnected now. Players who rejoin during a match keep it. It is null for all other connected players.
    /// </summary>
    public static DisconnectedData? IsActorDisconnected(this Actor? actor) => actor.FindOne<DisconnectedData>(Types.DISCONNECTED);
    /// <summary>
    /// Needs both the component and its flag, because the component outlives the disconnection.
    /// After a rejoin this is false, while HasRejoinedViaCode, which only tests for presence, stays
    /// true.
    /// </summary>
    public static bool IsDisconnectedNow(this Actor? actor) => actor.IsActorDisconnected() is { isDisconnected: true };
    /// <summary>
    /// Presence alone is the answer; the content of the component isn't read.
    /// </summary>
    public static bool HasNoTicket(this Actor? actor) => actor.FindOne<NoTicket>(Types.NO_TICKET) is not null;
    public static Acs.Position? Position(this Actor? actor) => actor.FindOne<Acs.Position>(Types.POSITION);
    public static PositionIndex? PositionIndex(this Actor? actor) => actor.FindOne<PositionIndex>(Types.POSITION_INDEX);
    /// <summary>
    /// SetPWPosition compares a new position with this one and sends it only if they differ. If
    /// this is null, it sends nothing.
    /// </summary>
    public static PWPlayerPosition? PWPosition(this Actor? actor) => actor.FindOne<PWPlayerPosition>(Types.CAPTURE_THE_FLAG_PLAYER_POSITION);
    public static GoForGoldPlayerPosition? GetGFGPosition(this Actor? actor) => actor.FindOne<GoForGoldPlayerPosition>(Types.GO_FOR_GOLD_PLAYER_POSITION);
    /// <summary>
    /// Not only for players: GetLootSpawners keeps just those spawners for which this is not null.
    /// </summary>
    public static TagData? GetTagData(this Actor? actor) => actor.FindOne<TagData>(Types.TAG);
    public static Center? GetCenter(this Actor? actor) => actor.FindOne<Center>(Types.CENTER);
    public static AirDrop? GetAirDrop(this Actor? actor) => actor.FindOne<AirDrop>(Types.AIR_DROP);
    public static PlayerHealth? GetHealth(this Actor? actor) => actor.FindOne<PlayerHealth>(Types.PLAYER_HEALTH);
    public static Lives? GetLives(this Actor? actor) => actor.FindOne<Lives>(Types.LIVE);
    public static PlayerHidden? GetPlayerHidden(this Actor? actor) => actor.FindOne<PlayerHidden>(Types.PLAYER_ISHIDDEN);
    public static PlayerHealing? GetPlayerHealing(this Actor? actor) => actor.FindOne<PlayerHealing>(Types.PLAYER_ISHEALING);
    public static PlayerVulnerable? GetPlayerVulnerable(this Actor? actor) => actor.FindOne<PlayerVulnerable>(Types.PLAYER_ISVULNERABLE);
    public static PlayerMVP? GetPlayerMVP(this Actor? actor) => actor.FindOne<PlayerMVP>(Types.PLAYER_ISMVP);
    public static Poison? GetPoison(this Actor? actor) => actor.FindOne<Poison>(Types.POISON);
    public static TornadoFreeze? GetTornadoFreeze(this Actor? actor) => actor.FindOne<TornadoFreeze>(Types.TORNADO_FREEZE);
    /// <summary>The player's kills, deaths and assists, and whether the player is knocked out at the moment.</summary>
    public static PlayerStats? GetPlayerStats(this Actor? actor) => actor.FindOne<PlayerStats>(Types.PLAYER_STATS);
    /// <summary>
    /// Same component as GetPlayerStats, so a change to that lookup also changes this one.
    /// </summary>
    public static PlayerStats? GetCTFPlayer(this Actor? actor) => actor.GetPlayerStats();
    public static PumbleWarPlayerKillEffect? GetPlayerKillEffect(this Actor? actor) => actor.FindOne<PumbleWarPlayerKillEffect>(Types.PW_PLAYER_KILL_EFFECT);
    public static WiFiDC? GetWiFiDC(this Actor? actor) => actor.FindOne<WiFiDC>(Types.WIFI_DISCONNECT);
    public static BotDifficultyLevel? GetBotDifficultyLevel(this Actor? actor) => actor.FindOne<BotDifficultyLevel>(Types.BOT_DIFFICULTY);
    public static ScoreComp? ScoreFull(this Actor? actor) => actor.FindOne<ScoreComp>(Types.SCORE);
    /// <summary>
    /// A squad without a score counts as 0, so SquadIdsByPlace treats it as tied with a squad that
    /// has scored nothing.
    /// </summary>
    public static int ScoreSquad(this Actor? squad) => squad.FindOne<ScoreComp>(Types.SCORE)?.Score ?? 0;
    public static Hero? GetHeroData(this Actor? actor) => actor.FindOne<Hero>(Types.HERO);
    public static CurrentWeapon? GetCurrentWeapon(this Actor? actor) => actor.FindOne<CurrentWeapon>(Types.CURRENT_WEAPON);
    /// <summary>The weapon that the player holds if it belongs to this slot; null otherwise.</summary>
    public static CurrentWeapon? GetEquippedWeapon(this Actor? actor, int slot) => actor.GetCurrentWeapon() is { } held && held.Slot == slot ? held : null;
    public static WeaponAnimation? GetWeaponFire(this Actor? actor) => actor.FindOne<WeaponAnimation>(Types.BULLET_ANIMATION);
    public static BotBulletFire? GetBotBulletFire(this Actor? actor) => actor.FindOne<BotBulletFire>(Types.BOT_BULLET_FIRE);
    public static BulletHitReceived? GetBulletReceived(this Actor? actor) => actor.FindOne<BulletHitReceived>(Types.BULLET_HIT_RECEIVED);
    /// <summary>
    /// SendPowerUpEquippedV2 copies its request from this component and sends nothing if it is
    /// null. GetEquippedPowerUp reads a different component type.
    /// </summary>
    public static EquippedPowerUpV2? GetPowerUp(this Actor? actor) => actor.FindOne<EquippedPowerUpV2>(Types.EQUIPPED_POWER_UP_INFO);
    public static PowerUpEquippedData? GetEquippedPowerUp(this Actor? actor) => actor.FindOne<PowerUpEquippedData>(Types.PLAYER_POWER_UP_EQUIPPED);
    /// <summary>
    /// The constant is a component type here, while GetAllPowerUps uses the same one as an actor
    /// type.
    /// </summary>
    public static PowerUpType? GetPowerUpTypes(this Actor? actor) => actor.FindOne<PowerUpType>(Types.PLAYER_POWER_UP_TYPES);
    public static PowerUpData? GetPlayerPowerUpData(this Actor? actor) => actor.FindOne<PowerUpData>(Types.PLAYER_POWERDATA);

    /// <summary>
    /// The type name is qualified because plain PlayerGame would mean the extension method above in
    /// this expression. Missing stats and a missing trophy entry both give 0.
    /// </summary>
    public static int GetTrophyCount(this Actor? actor) => actor.PlayerGame()?.stats?.GetValueOrDefault(Protocol.Rooms.PlayerGame.TROPHIES_IN_STATS) ?? 0;
    /// <summary>
    /// Without an inventory the chain ends at null before slotData is touched.
    /// </summary>
    public static Inventory.Slot? GetSlotData(this Actor? actor, string slotId) =>
        actor.FindOne<Inventory>(Types.INVENTORY)?.slotData.GetValueOrDefault(slotId);
    /// <summary>
    /// NONE also stands for a missing component, so callers can't tell the two apart.
    /// </summary>
    public static PlayerInGameStatus PlayerStatus(this Actor? actor) =>
        actor.FindOne<PlayerStatus>(Types.PLAYER_STATUS)?.PlayerInGameStatus ?? PlayerInGameStatus.NONE;
    /// <summary>
    /// The fallback is -1 rather than 0, so a stored id of 0 can be told from a missing one.
    /// </summary>
    public static short GetStaticPlayerId(this Actor? actor) => actor.FindOne<StaticPlayerId>(Types.STATIC_PLAYER_ID)?.playerId ?? -1;
    /// <summary>
    /// The fallback is a new object that isn't attached to the actor, so changing it stores
    /// nothing. SetVect2 does its own lookup because it has to notice a missing component.
    /// </summary>
    public static SFSVect2 Vect2(this Actor? actor, string compId) => actor.FindOne<SFSVect2>(Types.VECT2, compId) ?? new SFSVect2();

    /// <summary>
    /// GetAlivePlayerInSquad counts players for whom this is above 0, so a player without the
    /// component doesn't keep a squad alive.
    /// </summary>
    public static int GetNumberOfLives(this Actor? actor) => actor.GetLives()?.numberOfLives ?? 0;
    public static int GetMaxLives(this Actor? actor) => actor.GetLives()?.maxLives ?? 0;
    /// <summary>
    /// Entries can be null as well as the list, so check both when looping over it.
    /// </summary>
    public static List<PumbleWarPlayerDeathSummary?>? GetPlayerDeathSummary(this Actor? actor) =>
        actor.FindAll<PumbleWarPlayerDeathSummary>(Types.PW_PLAYER_DEATH_SUMMARY);
    /// <summary>
    /// Null entries add 0: kill counts of 2, null and 3 give 5.
    /// </summary>
    public static int GetTotalKillCount(this Actor? actor) => actor.GetPlayerDeathSummary()?.Sum(s => s?.killCount ?? 0) ?? 0;

    /// <summary>The player's round-trip time to the server, in milliseconds.</summary>
    public static int GetPlayerLatency(this Actor? actor) => actor.FindOne<LatencyComp>(Types.UPDATABLE_LATENCY)?.Latency ?? 0;

    /// <summary>
    /// Looks up the score without a component id, unlike ScoreCurrentRound, which asks for the one
    /// stored under kThisRound.
    /// </summary>
    public static int GetScore(this Actor? actor) => actor.ScoreFull()?.Score ?? 0;
    public static ScoreComp? ScoreCurrentRound(this Actor? actor) => actor.ScoreCurrentMiniGame(kThisRound);
    /// <summary>
    /// The id picks one of several scores that share the type SCORE.
    /// </summary>
    public static ScoreComp? ScoreCurrentMiniGame(this Actor? actor, string gameId) => actor.FindOne<ScoreComp>(Types.SCORE, gameId);

    public static Acs.Timer? GetTimer(this Actor? actor, string timerId) => actor.FindOne<Acs.Timer>(Types.TIMER, timerId);
    public static Acs.Timer? GetRespawnTimer(this Actor? actor) => actor.GetTimer(Ids.RESPAWN_TIMER);
    /// <summary>
    /// This constant comes from Types but serves as the id of a timer, not as a component type.
    /// </summary>
    public static Acs.Timer? GetSwapHeroTimer(this Actor? actor) => actor.GetTimer(Types.HERO_SWAP_TIMER);
    public static RecurrentTimer? GetRecurrentTimer(this Actor? actor, string timerId) => actor.FindOne<RecurrentTimer>(Types.RECURRENT_TIMER, timerId);

    public static string GetHeroId(this Actor? actor) => actor.GetHeroData()?.heroAvatarId ?? "";
    public static HeroWeapon? GetWeapon(this Actor? actor, string slot) => actor.FindOne<HeroWeapon>(Types.WEAPON, slot);
    /// <summary>
    /// Weapon ids are the slot numbers as text, so slot 1 is looked up as "1".
    /// </summary>
    public static HeroWeapon? GetWeapon(this Actor? actor, int slot) => actor.GetWeapon($"{slot}");
    public static Dictionary<string, HeroWeapon>? GetWeapons(this Actor? actor) => actor.FindAllWithId<HeroWeapon>(Types.WEAPON);
    /// <summary>
    /// Uses the same id as the weapon of that slot, under another type: "1" finds both the weapon
    /// and the ammo of slot 1.
    /// </summary>
    public static Ammo? GetAmmo(this Actor? actor, int slot) => actor.FindOne<Ammo>(Types.AMMO, $"{slot}");
    public static string GetPowerUpEquippedV2(this Actor? actor) => actor.GetPowerUp()?.powerUpType ?? "";
}
