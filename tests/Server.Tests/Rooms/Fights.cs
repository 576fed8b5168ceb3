using Protocol;
using Protocol.Rooms;
using Server.Rooms;
using Server.Rooms.Shooter;

namespace Server.Tests.Rooms;

/// <summary>Brings a player into a running fight, and gives access to the client's and the server's side of it.</summary>
static class Fights
{
    public static async Task<ScriptedPlayer> FightAsync(TestRooms rooms, string eventId)
    {
        ScriptedPlayer me = await rooms.SignInAsync("Ann");
        me.QuickPlay(eventId);
        await me.Until(() => me.RoomStatus == Statuses.IN_PROGRESS, "in the match");
        me.ReportLoaded();
        await me.Until(() => me.MatchStatus == Statuses.PW_IN_MINIGAME, "fighting");
        return me;
    }

    /// <summary>Returns the server's objects for the player and their match. The server must have no other room.</summary>
    public static async Task<(ShooterMatch Match, Fighter Fighter)> OnTheServer(TestRooms rooms, ScriptedPlayer player)
    {
        ShooterMatch match = null!;
        await rooms.Server.VisitRoomsAsync(room => match = (ShooterMatch)((ActorRoom)room).Match!);
        return (match, match.Find(player.Id)!);
    }

    /// <summary>Sends a chat message and waits until it comes back. By then, the server has handled everything that the player sent before.</summary>
    public static async Task ServerHeard(ScriptedPlayer me)
    {
        int messages = me.Heard.Count(command => command == AcsContract.CHAT);
        me.Send(AcsContract.CHAT_SENDER, new KeyValues().PutUtf("msg", "hello"));
        await me.Until(() => me.Heard.Count(command => command == AcsContract.CHAT) > messages, "answered");
    }
}
