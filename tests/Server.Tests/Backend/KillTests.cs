/*
 * Checks that a purchase is saved either whole or not at all, and that an answered one survives a
 * kill. In each of four rounds, eight tasks buy the same pack until the server process is killed.
 * A new process then opens the same data folder, and the balance must fit the purchases that were
 * sent and answered. The balances carry over from round to round, so a mistake in the expected
 * sums would spread to later rounds.
 */
using Api;
using Grpc.Core;

namespace Server.Tests;

public sealed class KillTests
{
    /// <summary>
    /// One purchase of IAC-1 takes 20 gems and adds 500 gold. The check after the kill works out
    /// both sums from these two numbers.
    /// </summary>
    const int kPackPrice = 20;
    const int kPackGold = 500;

    /// <summary>Gems that the player gets in each round, enough to buy until the server is killed.</summary>
    const int kGems = 6500;

    [Fact]
    public async Task A_server_killed_in_the_middle_of_many_purchases_loses_and_doubles_nothing()
    {
        var data = Directory.CreateTempSubdirectory("quorrels-").FullName;
        try
        {
            string playerId;
            // What new players have.
            int gems = 20;
            int gold = 50;
            for (var round = 0; round < 4; round++)
            {
                int answered = 0;
                int sent = 0;
                using (var server = ServerProcess.Start(data))
                {
                    var headers = SignIn(server, out playerId);
                    AccountEditor.Fill(data, playerId, "gem", kGems);
                    gems += kGems;
                    Assert.Equal((gems, gold), Balance(server, playerId, headers));

                    var pack = new MakePurchaseRequest { PlayerId = playerId, ItemId = "IAC-1", Currency = "gem" };
                    var buyers = Enumerable.Range(0, 8).Select(_ => Task.Run(BuyUntilKilled)).ToArray();
                    // In each round, the server is killed a little later.
                    int purchasesBeforeKill = 40 + 30 * round;
                    // Waits for more than 40, 70, 100 or 130 answers, depending on the round, but
                    // at most 20 seconds. The 6,500 gems pay for 325 purchases, so the buyers
                    // don't run out first.
                    SpinWait.SpinUntil(() => Volatile.Read(ref answered) > purchasesBeforeKill, TimeSpan.FromSeconds(20));
                    server.Kill();
                    // The counters are final only when all buyers have stopped.
                    await Task.WhenAll(buyers);

                    void BuyUntilKilled()
                    {
                        try
                        {
                            while (true)
                            {
                                // Counted before the call, while answered is counted after it. The
                                // number of saved purchases must therefore lie between the two.
                                Interlocked.Increment(ref sent);
                                if (Buy(server, pack, headers) != ErrorCode.Success)
                                    return;
                                Interlocked.Increment(ref answered);
                            }
                        }
                        catch (RpcException)
                        {
                            // The server is gone.
                        }
                    }
                }

                using var afterwards = ServerProcess.Start(data);
                var newHeaders = SignIn(afterwards, out playerId);
                var (gemsLeft, goldNow) = Balance(afterwards, playerId, newHeaders);
                // The division rounds down, but the next check finds any remainder: with 30 gems
                // gone, bought is 1 and the expected loss only 20.
                var bought = (gems - gemsLeft) / kPackPrice;
                Assert.Equal((gems - bought * kPackPrice, gold + bought * kPackGold), (gemsLeft, goldNow));
                // The last purchases may have been saved, although the kill prevented their answers.
                Assert.InRange(bought, answered, sent);
                gems = gemsLeft;
                gold = goldNow;
            }
        }
        finally
        {
            Directory.Delete(data, recursive: true);
        }
    }

    static Metadata SignIn(ServerProcess server, out string playerId)
    {
        var client = new Player.PlayerClient(server.Channel);
        var registered = client.RegisterProfile(new ProfileRegistrationRequest
        {
            Type = ProfileType.AndroidDevice,
            ProfileId = "device",
            DisplayName = "Plop",
        });
        playerId = registered.Profile.PlayerId;
        var headers = new Metadata { { "Authorization", "Bearer " + registered.Token } };
        // The same device signs in each time and gets the same player, so only the first sign-in
        // has to register for the game.
        if (registered.Created)
            client.RegisterForGame(new GameRegistrationRequest { GameId = "zun", PlayerId = playerId }, headers);
        return headers;
    }

    static ErrorCode Buy(ServerProcess server, MakePurchaseRequest request, Metadata headers) =>
        new Purchase.PurchaseClient(server.Channel).MakePurchase(request, headers).Status.Code;

    static (int Gems, int Gold) Balance(ServerProcess server, string playerId, Metadata headers)
    {
        var wallet = new Player.PlayerClient(server.Channel)
            .GetPlayerForGame(new GetPlayerForGameRequest { PlayerId = playerId }, headers).PlayerForGame.Wallet;
        return (wallet["gem"], wallet["gold"]);
    }
}
