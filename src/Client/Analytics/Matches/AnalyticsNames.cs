/*
 * Turns enum values, and a few facts about the running game, into the strings that analytics
 * events carry. The methods extend QZGameAnalyticsDataHandler but keep no state, and can be called
 * through that type or through AnalyticsNames itself. The overloads without parameters read
 * GameManager at the moment of the call; the others depend on their argument alone. An enum value
 * with no arm of its own doesn't throw but gets the last arm's text, which is "None", "Home" or an
 * empty string depending on the method.
 */
using Client;
using Protocol.Rooms;

namespace Tarsel.Analytics;

/// <summary>Names that analytics events use for modes, screens, results and the like.</summary>
public static class AnalyticsNames
{
    extension(QZGameAnalyticsDataHandler)
    {
        // The three modes joined with "or" share one name, so an event that carries only this text
        // can't tell SQUID_ISLAND from SQUID_ROYALE.
        public static string GetPropertyKeyForGameMode(GameMode mode) => mode switch
        {
            GameMode.MURDER_MYSTERY => "Original",
            GameMode.HIDE_N_SEEK => "Hide_Seek",
            GameMode.COPS_N_ROBBERS => "Cops_Robbers",
            GameMode.SQUID_ROYALE or GameMode.SQUID_ISLAND or GameMode.DEVIL_PLAYGROUND => "OstraEvent",
            _ => "None",
        };

        public static string GetPropertyKeyForGameOption(QZGameOptions option) => option switch
        {
            QZGameOptions.eHostGame => "Host_Match",
            QZGameOptions.eQuickPlay => "Quick_Play",
            QZGameOptions.eJoinGame => "Join_Match",
            _ => "None",
        };

        // MiniGame counts as part of "Game". A SubState added without an arm here would be
        // reported as "Home", even if it occurs during a match.
        public static string GetGameScreenForTracking(SubState state) => state switch
        {
            SubState.Lobby => "Lobby",
            SubState.InGame or SubState.MiniGame => "Game",
            SubState.GameEnd => "Game_End",
            SubState.GameStart => "Role_Reveal",
            SubState.Meeting => "Meeting",
            SubState.GameStats => "Game_Stats",
            _ => "Home",
        };

        // Adds a suffix that the method above leaves out: SubState.Meeting gives "Meeting_Screen"
        // here, but plain "Meeting" there.
        public static string GetCurrentGameScreenForTracking() => GetGameScreenForTracking(GameManager.GetInstance().gameState) + "_Screen";

        // eLeaveGame and eQuit both become "Quit". eNone has its own text, "None", while a value
        // without an arm gives an empty string.
        public static string GetMatchLeaveReson(QZPlayerMatchLeaveReason reason) => reason switch
        {
            QZPlayerMatchLeaveReason.eNone => "None",
            QZPlayerMatchLeaveReason.eLeaveGame or QZPlayerMatchLeaveReason.eQuit => "Quit",
            QZPlayerMatchLeaveReason.eNoInternet => "Internet_Lost",
            QZPlayerMatchLeaveReason.eHighPingRate => "High_Ping_Rate",
            QZPlayerMatchLeaveReason.eBackgroundApp => "Back_Ground",
            QZPlayerMatchLeaveReason.eKicked => "Kicked",
            QZPlayerMatchLeaveReason.eConnectionFailed => "Connection_Failed",
            QZPlayerMatchLeaveReason.eEvictInactiveForLong => "Evict_Inactive",
            QZPlayerMatchLeaveReason.eConnectionTimedOut => "Connection_TimedOut",
            _ => "",
        };

        // eNone has no arm, so a player who hasn't died gets an empty string, not "None" as in
        // GetMatchLeaveReson.
        public static string GetDeathReason(QZPlayerDeathReason reason) => reason switch
        {
            QZPlayerDeathReason.eKilledByImposter => "Killed",
            QZPlayerDeathReason.eEjectedDueToVotes => "Ejected",
            QZPlayerDeathReason.eKicked => "Kicked",
            QZPlayerDeathReason.eKilledKicked => "Killed_Kicked",
            QZPlayerDeathReason.eEjectedKicked => "Ejected_Kicked",
            QZPlayerDeathReason.eEjectedByMazeSabotage => "Killed_LostMaze",
            QZPlayerDeathReason.eEliminated => "Eliminated",
            QZPlayerDeathReason.eAbandon => "Abandon",
            _ => "",
        };

        public static string GetPropertyKeyForMatchState(MatchState state) => state switch
        {
            MatchState.eNone => "None",
            MatchState.eInProgress => "In_Progress",
            MatchState.eWon => "Won",
            MatchState.eLost => "Lost",
            MatchState.eAbandoned => "Abandoned",
            MatchState.eDraw => "Draw",
            _ => "",
        };

        public static string GetPropertyKeyForMatchEndRole(PlayerMatchEndRole role) => role switch
        {
            PlayerMatchEndRole.eAlivePlayer => "Active",
            PlayerMatchEndRole.eGhostPlayer => "Ghost",
            PlayerMatchEndRole.eSpectator => "Spectator",
            _ => "None",
        };

        public static string GetPropertyKeyForPlayerRole(PlayerRole role) => role switch
        {
            PlayerRole.eNone => "None",
            PlayerRole.eCrewMate => "Crewmate",
            PlayerRole.eImposter => "Imposter",
            PlayerRole.eSpectator => "Spectator",
            _ => "",
        };

        // Has no table of its own: the reported text is whatever ToString gives, so a renamed map
        // value would also change the analytics.
        public static string GetPropertyKeyForMap(GameMap map) => map.ToString();
        public static string GetMatchPrivacy(bool isPublic) => isPublic ? "Public" : "Private";
        public static string GetMatchPrivacy() => GetMatchPrivacy(GameManager.GetInstance().IsPublic());
    }
}
