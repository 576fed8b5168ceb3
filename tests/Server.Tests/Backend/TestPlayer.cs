/*
 * Signs a test player in over gRPC and makes the calls that tests need for that player.
 * RegisterAsync registers a device profile, adds the game if the profile is new, and fills Profile
 * and Token. Id and Headers are worked out from these two at each use. RecordAsync, CoinsAsync and
 * BuyAsync send their requests over Channel with those headers.
 */
using Api;
using Grpc.Core;
using Grpc.Net.Client;

namespace Server.Tests;

/// <summary>A signed-in player with the connection that their client has to the account services.</summary>
public sealed class TestPlayer
{
    /// <summary>The server in the test's own process; null if the player was created without it.</summary>
    public RunningServer Server { get; init; } = null!;

    public required GrpcChannel Channel { get; init; }
    public required PlayerProfile Profile { get; set; }
    public required string Token { get; set; }

    public string Id => Profile.PlayerId;

    /// <summary>
    /// Built anew at each read, so a test that replaces Token, as after restoring a profile, sends
    /// the new one with its next call.
    /// </summary>
    public Metadata Headers => new() { { "Authorization", "Bearer " + Token } };

    public Player.PlayerClient Account => new(Channel);

    public static async Task<TestPlayer> RegisterAsync(RunningServer server, string device) => await RegisterAsync(server.Connect(), device, server);

    public static async Task<TestPlayer> RegisterAsync(GrpcChannel channel, string device, RunningServer? server = null)
    {
        var client = new Player.PlayerClient(channel);
        var registered = await client.RegisterProfileAsync(new ProfileRegistrationRequest
        {
            Type = ProfileType.AndroidDevice,
            ProfileId = device,
            DeviceId = device,
            DisplayName = "Wobbles",
        });
        Assert.Equal(ErrorCode.Success, registered.Status.Code);
        var player = new TestPlayer { Server = server!, Channel = channel, Profile = registered.Profile, Token = registered.Token };
        // Only a newly created profile is registered for the game. The call needs the headers of
        // the player built just before.
        if (registered.Created)
            await client.RegisterForGameAsync(new GameRegistrationRequest { GameId = "zun", PlayerId = player.Id }, player.Headers);
        return player;
    }

    public async Task<PlayerGame> RecordAsync() =>
        (await Account.GetPlayerForGameAsync(new GetPlayerForGameRequest { GameId = "zun", PlayerId = Id }, Headers)).PlayerForGame;

    /// <summary>
    /// A currency that the wallet lacks counts as 0.
    /// </summary>
    public async Task<int> CoinsAsync(string currency) => (await RecordAsync()).Wallet.GetValueOrDefault(currency);

    public async Task<MakePurchaseReply> BuyAsync(string item, string currency, int? slot = null, string? order = null)
    {
        var request = new MakePurchaseRequest
        {
            GameId = "zun",
            PlayerId = Id,
            ItemId = item,
            Quantity = 1,
            Currency = currency,
            // The same ids as the client sends.
            CostId = currency switch { "gem" => "4", "custom" => "5", _ => "3" },
        };
        // Only null leaves the key out, so slot 0 is still sent.
        if (slot is { } index)
            request.Context["slotIndex"] = new Value { IntValue = index };
        if (order is not null)
            request.Context["order"] = new Value { StringValue = order };
        return await new Purchase.PurchaseClient(Channel).MakePurchaseAsync(request, Headers);
    }
}
