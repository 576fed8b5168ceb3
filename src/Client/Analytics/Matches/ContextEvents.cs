/*
 * Forwards events from the user interface, friend requests, first-session steps and deaths to the
 * shared tracker, adding parameters where the event needs them. Some methods first check how far
 * the player has come: the ForNewPlayer variants compare matches ended with a configured limit,
 * and SendFTUEEvents looks at the session count and the steps already sent. Leaving a match goes
 * another way, through the two match handlers, which decide themselves whether there is something
 * to report.
 */
using Client;
using Protocol.Rooms;
using QZ.Core;

namespace Tarsel.Analytics;

/// <summary>Logs events about screens, friends, the first steps of new players, deaths and leaving a match.</summary>
public static class ContextEvents
{
    /// <summary>
    /// Names of the steps already logged. Only SendFTUEEvents reads or fills it.
    /// </summary>
    static readonly PlayerOwned<HashSet<string>> sSentSteps = new(() => []);

    static GameAnalyticsEventTracker Tracker => GameAnalyticsEventTracker.Instance;
    /// <summary>
    /// The limit itself is included: if it is 3, a player with 3 ended matches still counts as new,
    /// and one with 4 doesn't.
    /// </summary>
    static bool IsNewPlayer => AnalyticsParameterTracking.TotalMatchesEnded <= AnalyticsSettingsManager.Instance.NumMatchesNeededForTrackingUI;

    extension(QZGameAnalyticsDataHandler)
    {
        public static void LogUIButtonTapEvents(string eventName, string eventLocParam, string? customAtrr_1 = null, string? customAtrr_2 = null) =>
            Tracker.LogUIButtonTapEvents(eventName, eventLocParam, customAtrr_1, customAtrr_2);

        public static void LogUIInteractionEvent(string uiAction, string uiLocation, string uiName, string uiType) =>
            Tracker.LogUIInteractionEvent(uiAction, uiLocation, uiName, uiType);

        public static void LogUIInteractionEventForNewPlayer(string uiAction, string uiLocation, string uiName, string uiType)
        {
            if (IsNewPlayer) LogUIInteractionEvent(uiAction, uiLocation, uiName, uiType);
        }

        public static void LogUIScreenEvent(string uiName, string? uiLocation = null) => Tracker.LogUIScreenEvent(uiName, uiLocation);
        // Sends the bare screen name, such as "Lobby", without the "_Screen" suffix of
        // GetCurrentGameScreenForTracking, and no location.
        public static void LogUIScreenEvent(SubState state) => LogUIScreenEvent(AnalyticsNames.GetGameScreenForTracking(state));

        public static void LogUIScreenEventForNewPlayer(SubState state)
        {
            if (IsNewPlayer) LogUIScreenEvent(state);
        }

        // Adds two running totals to the parameters shared with LogPoke. They are read from
        // VLRequestManager now, so a total includes this invitation only if it was counted before
        // the call.
        public static void LogFriendInvite(RequestAction action, string friendsId, EventLocation eventLocation) =>
            Tracker.LogEventWithBasicParameters("friendInvite", GetRequestParameters(action, friendsId, eventLocation).AddAll(new()
            {
                ["totalFriendInviteSent"] = VLRequestManager.FriendRequestsSent,
                ["totalFriendInviteSentAccepted"] = VLRequestManager.FriendRequestsSentReceived,
            }));

        public static void LogPoke(RequestAction action, string friendsId, EventLocation eventLocation) =>
            Tracker.LogEventWithBasicParameters("poke", GetRequestParameters(action, friendsId, eventLocation));

        /// <summary>Does nothing, since there is no event for invitations to matches.</summary>
        public static void LogGameRequest(RequestAction action, string friendsId, EventLocation eventLocation) { }

        /// <summary>Logs a step of the player's first session. Each step is logged only once.</summary>
        public static void SendFTUEEvents(string eventName)
        {
            // Add returns false for a name already in the set, which stops repeats. The session
            // check comes first, so later sessions leave the set untouched. A step is marked
            // before it is logged, so it wouldn't be tried again if logging threw.
            if (AnalyticsParameterTracking.TotalSessions == 1 && sSentSteps.Value.Add(eventName)) Tracker.LogFTUEFunnel(eventName);
        }

        // Takes the death reason from the shared handler, so that must be set first. With the
        // default argument, disconnectedReason is the text "None".
        public static void LogPlayerDeathEvent(QZPlayerMatchLeaveReason leaveReason = QZPlayerMatchLeaveReason.eNone) =>
            LogDeath(AnalyticsNames.GetDeathReason(QZGameAnalyticsDataHandler.Instance.PlayerDeathReason), AnalyticsNames.GetMatchLeaveReson(leaveReason));

        // For callers that have the text already, such as the handler that reports "Abandon" on a
        // lost connection. It neither reads nor changes the stored death reason.
        public static void LogPlayerDeathEvent(string deathReason) => LogDeath(deathReason, leaveReason: null);

        /// <summary>Logs that the player leaves a match before its end. In actor-component rooms the logged reason is always "Quit".</summary>
        public static void SendMatchLeaveAnalyticsEvents(QZPlayerMatchLeaveReason reason, ErrorCode errorCode = ErrorCode.NONE)
        {
            // There is one handler for classic rooms and one for actor-component rooms. The one whose room isn't open does nothing.
            GameDataAnalyticsHandler.Instance.Leave(reason);
            // Set before the summary is requested, because the summary reads this state as its
            // matchResult.
            QZGameAnalyticsDataHandler.setCurrentMatchState(MatchState.eAbandoned);
            // The caller's reason isn't passed on here; eLeaveGame is what becomes "Quit". A
            // BaseGameAnalyticsHandler accepts one summary per match, so a disconnect that follows
            // adds no second one.
            QZGameAnalyticsDataHandler.Instance.gameAnalyticsHandler?.SendMatchSummaryEvent(QZPlayerMatchLeaveReason.eLeaveGame,
                MatchStatus.Abandoned, errorCode);
        }
    }

    /// <summary>
    /// Returns a new dictionary on each call, so LogFriendInvite can add its totals without
    /// affecting other events.
    /// </summary>
    static Dictionary<string, object?> GetRequestParameters(RequestAction action, string friendsId, EventLocation eventLocation) => new()
    {
        ["actionTaken"] = action.ToString(),
        ["friendsID"] = friendsId,
        ["eventLocation"] = eventLocation.ToString(),
    };

    /// <summary>
    /// Both LogPlayerDeathEvent overloads end here. The deathReason key is set directly, so it is
    /// there even when the text is empty.
    /// </summary>
    static void LogDeath(string deathReason, string? leaveReason)
    {
        var parameters = new Dictionary<string, object?> { ["deathReason"] = deathReason }
            .AddText("matchID", GameManager.GetInstance().GameData.GetMatchId())
            .AddText("disconnectedReason", leaveReason);
        Tracker.LogEventWithBasicParameters("playerDeath", parameters);
    }
}
