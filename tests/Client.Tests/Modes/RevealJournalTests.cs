/*
 * Stages one match for each game mode and shows in it both roles of the local player, each with
 * both possible winners, in one journal. The test changes the shared Room first and then opens or
 * closes the screen that shows the change, so each assignment has to stay ahead of the Step that
 * follows it. Enter comes first and CloseJournal last.
 */
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using PlayerRole = Protocol.Rooms.PlayerRole;

namespace Client.Tests;

/// <summary>Tests the screens that show a player's role before a match and the winners after it.</summary>
public sealed class RevealJournalTests : StagedHunt
{
    [Theory]
    [InlineData(GameMode.MURDER_MYSTERY, "reveal_hunt")]
    [InlineData(GameMode.HIDE_N_SEEK, "reveal_hide")]
    [InlineData(GameMode.COPS_N_ROBBERS, "reveal_prison")]
    public void Players_are_shown_their_own_role_and_later_the_winners(GameMode mode, string journal)
    {
        Enter(mode, journal, MakePlayer("Mop", PlayerRole.PUMBLE, x: -1.5f));
        foreach (var (myRole, roleOfCat) in new[] { (PlayerRole.PUMBLE, PlayerRole.DEVIL), (PlayerRole.DEVIL, PlayerRole.PUMBLE) })
        {
            // Cat always has the other role, so that both sides have two players.
            Me.PlayerRole = myRole;
            Room.FindPlayer("Cat")!.PlayerRole = roleOfCat;
            Room.GameStatus = GameStatus.MATCH_INIT;
            Step($"{myRole}: learns who he is", () => UIManager.Instance.QueuePush(ScreenId.RoleRevealScreenId), seconds: 1);
            RecordAfter(2, 3, 3);
            Room.GameStatus = GameStatus.IN_PROGRESS;
            Step("the match begins", () => UIManager.Instance.GetScreen<PlayerRoleInfoUI>(ScreenId.RoleRevealScreenId)!.CloseUI(Room.GameStatus), seconds: 2);
            foreach (var winner in new[] { PlayerRole.PUMBLE, PlayerRole.DEVIL })
            {
                // Needs everyone to be back in the match. The reset at the end of each pass sees
                // to that; without it, the pass for the second winner would find nobody here to
                // mark.
                foreach (Player player in Room.Players) player.InGameStatus = PlayerInGameStatus.IN_GAME_END;
                Room.GameStatus = GameStatus.GAME_END;
                Room.Winner = winner;
                Step($"{myRole}: {winner} has won", () => UIManager.Instance.QueuePush(ScreenId.GameEndScreenId), seconds: 1);
                RecordAfter(2, 1.5f);
                // Closed without its animation, so that the next pass can open the same screen
                // again at once.
                Step("he has seen it", () => UIManager.Instance.CloseScreen(ScreenId.GameEndScreenId, playAnimation: false));
                // Players who are at the results are missing from Room.Players.
                foreach (Player player in Room.PlayersInclGameEnd!) player.InGameStatus = PlayerInGameStatus.IN_GAME;
            }
        }
        CloseJournal();
    }
}
