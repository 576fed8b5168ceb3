/*
 * Plays through an event's checklist with a record prepared on disk. A first run of the game
 * creates the record, the test changes it while no game is running, and a second run on the same
 * folder starts from the changed data. `OpenList` and `Go` then lead through the screens, from the
 * locked checklist over the friend request to the claim and into the room.
 */
using System.Text.Json.Nodes;
using Xunit;

namespace Play;

/// <summary>The checklist of an event, and the early access that it unlocks.</summary>
public sealed class GuideTests
{
    const string kBotId = "bot00000000000000001";

    [Fact]
    public async Task The_checklist_of_an_event_leads_to_a_match_before_the_event_begins()
    {
        var data = Directory.CreateTempSubdirectory("quorrels-play");
        try
        {
            // This run must be disposed before the record is changed, so the block ends here.
            await using (var first = await PlayedGame.StartAsync(speed: 8, data: data)) await first.Wait("Home_Screen", 120);
            // After this change, the player only lacks a fifth friend to complete the checklist.
            StoredRecord.Change(data, record =>
            {
                record["Statistics"]!["gms"] = 10;
                record["Unlocked"]!.AsArray().Add("IGS-2");
                record["Owned"]!.AsArray().Add("IGS-2-1");
                record["Met"] = new JsonArray(kBotId);
            });
            await using var game = await PlayedGame.StartAsync(speed: 8, data: data);
            await game.Wait("Home_Screen", 120);
            await game.Do("run 2");
            await game.Do("link quorrels://play?event=EVT-NIGHT");
            await game.Wait("EventSeasonDetailScreen");

            // The bot, who has played with this player, has sent a request already. It becomes the fifth friend.
            await OpenList(game);
            // The closing quote limits the search to paths that end with Claim.
            Assert.DoesNotContain("/Claim\"", (await game.Do("tree ChecklistScreen")).ToJsonString());
            await Go(game, "ChecklistLockButton/Body", "FriendsScreen");
            await Go(game, "SubTabs/Requests", "FriendsScreen");
            await Go(game, "Accept", "FriendsScreen");
            await game.Do("key Escape");
            await game.Wait("EventSeasonDetailScreen");

            await OpenList(game);
            await Go(game, "Claim", "EventSeasonDetailScreen");
            await game.Tap("Entry");
            await game.WaitForState(state => (string?)state["room"]?["mode"] == "MURDER_MYSTERY");
        }
        finally
        {
            // Runs even if a step fails, and only after the game declared inside `try` has been
            // disposed.
            data.Delete(recursive: true);
        }
    }

    static async Task OpenList(PlayedGame game)
    {
        await game.Do("run 1.5");
        await Go(game, "EarlyAccess", "EventEarlyAccessPopup");
        // The longer path picks the popup's own button, as the one tapped before has the same
        // name.
        await Go(game, "EventEarlyAccessPopup/Card/EarlyAccess", "ChecklistScreen");
    }

    /// <summary>
    /// If the button stays on the same screen, as Accept does, the wait may be over at once, and
    /// only the run gives the tap time to work.
    /// </summary>
    static async Task Go(PlayedGame game, string button, string screen)
    {
        await game.Tap(button);
        await game.Wait(screen);
        await game.Do("run 2");
    }
}
