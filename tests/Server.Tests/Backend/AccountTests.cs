using Api;
using Grpc.Core;

namespace Server.Tests;

public sealed class AccountTests
{
    [Fact]
    public async Task A_device_gets_its_account_back_after_a_server_restart()
    {
        await using var server = await RunningServer.StartAsync();
        var player = await server.NewPlayerAsync();
        var record = await player.RecordAsync();
        Assert.Equal(50, record.Wallet["gold"]);
        Assert.Contains("WPN-1-1", record.Inventory.Items);

        await server.StartAgainAsync();
        var client = new Player.PlayerClient(server.Connect());
        long asked = Noon.Machine.GetUtcNow().ToUnixTimeSeconds();
        var session = await client.CreateSessionAsync(new CreateSessionRequest { PlayerId = player.Id, DeviceId = "device-1" });
        Assert.Equal(ErrorCode.Success, session.Status.Code);
        Assert.InRange(session.Status.ServerTime, asked - 5, Noon.Machine.GetUtcNow().ToUnixTimeSeconds() + 5);

        var reinstalled = await client.RegisterProfileAsync(new ProfileRegistrationRequest { Type = ProfileType.Device, ProfileId = "device-1" });
        Assert.False(reinstalled.Created);
        Assert.Equal(player.Id, reinstalled.Profile.PlayerId);
    }

    [Fact]
    public async Task Only_the_players_own_devices_can_open_a_session_and_only_one_at_a_time()
    {
        await using var server = await RunningServer.StartAsync();
        var player = await server.NewPlayerAsync("device-1");
        var other = await server.NewPlayerAsync("device-2");
        Task<CreateSessionReply> Open(string device, bool force) =>
            player.Account.CreateSessionAsync(new CreateSessionRequest { PlayerId = player.Id, DeviceId = device, Force = force }).ResponseAsync;

        Assert.Equal(ErrorCode.InvalidPlayer, (await Open("device-2", force: true)).Status.Code);

        // The other device restores the account through a linked platform account, and takes over the session.
        var link = new ProfileRegistrationRequest
        {
            Type = ProfileType.GooglePlay,
            ProfileId = "pip",
            Proof = "secret",
            PlayerId = player.Id,
            AuthToken = player.Token,
        };
        Assert.Equal(ErrorCode.Success, (await player.Account.RegisterProfileAsync(link)).Status.Code);
        var forged = await other.Account.RestoreProfileAsync(new ProfileRestoreRequest { Type = ProfileType.GooglePlay, ProfileId = "pip", Proof = "guess" },
            other.Headers);
        Assert.Equal(ErrorCode.PlayerRestoreprofileProofValidationFailed, forged.Status.Code);
        var restored = await other.Account.RestoreProfileAsync(new ProfileRestoreRequest { Type = ProfileType.GooglePlay, ProfileId = "pip", Proof = "secret" },
            other.Headers);
        Assert.Equal(player.Id, restored.Profile.PlayerId);

        var lost = await player.Account.ValidateSessionAsync(new ValidateSessionRequest { PlayerId = player.Id }, player.Headers);
        Assert.Equal(ErrorCode.PlayerValidatesessionSessionMismatch, lost.Status.Code);
        Assert.Equal(StatusCode.Unauthenticated, (await Assert.ThrowsAsync<RpcException>(player.RecordAsync)).StatusCode);
        Assert.Equal(ErrorCode.PlayerCreatesessionSessionMismatch, (await Open("device-1", force: false)).Status.Code);
        Assert.Equal(ErrorCode.Success, (await Open("device-1", force: true)).Status.Code);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task The_hosts_game_can_open_the_hosts_account_with_an_unknown_device_id_but_no_other_game_can(bool isStoreOfOlderVersion)
    {
        await using var server = await RunningServer.StartAsync();
        server.HostDevice = "host-1";
        using var accounts = new AccountStore(server.DataFolder);
        void SetRegistered(TestPlayer player, int secondsAfterFirstStart) => accounts.Run(store => store.Execute(
            "UPDATE accounts SET data = json_set(data, '$.RegisteredAt', $1) WHERE id = $2",
            ServerCertificate.MadeAt(server.DataFolder).ToUnixTimeSeconds() + secondsAfterFirstStart, player.Id));

        // A guest isn't taken for the host, even if they registered right after the server's first start.
        var guest = await server.NewPlayerAsync("guest");
        SetRegistered(guest, 1);
        var host = await server.NewPlayerAsync("host-1");
        Assert.NotEqual(guest.Id, host.Id);
        if (isStoreOfOlderVersion)
        {
            // Older versions didn't store who the host is. The server then chooses the first player who registered within ten seconds of its first start.
            accounts.Run(store => store.Execute("DELETE FROM facts WHERE name = 'host'"));
            SetRegistered(host, 4);
            SetRegistered(guest, 15);
        }
        Task<CreateSessionReply> Open(string device, string player) =>
            guest.Account.CreateSessionAsync(new CreateSessionRequest { PlayerId = player, DeviceId = device }).ResponseAsync;

        foreach (var device in (string[])["host-2", "guest", "stranger", ""])
            Assert.Equal(ErrorCode.InvalidPlayer, (await Open(device, host.Id)).Status.Code);
        Assert.NotEqual(host.Id, await AccountOf("stranger"));

        // The host's game has a new device ID, and remembers no account.
        server.HostDevice = "host-2";
        Assert.Equal(host.Id, await AccountOf("host-2"));
        // The game has a new device ID again, but remembers an account.
        foreach (var (device, remembered) in new[]
        {
            ("host-3", host.Id),
            ("host-4", "somebody else"), // an account that is missing in a restored backup
            ("host-4", guest.Id), // The game remembers a guest's account, but the server already knows the device as the host's.
        })
        {
            server.HostDevice = device;
            Assert.Equal(host.Id, (await Open(device, remembered)).Profile?.PlayerId);
        }

        // The host signs in to the same account again, since a session ends when another one begins.
        host = await server.NewPlayerAsync("host-4");
        // The host links a key to the account, then signs out and gets a new account. The next device opens the new one.
        var key = new ProfileRegistrationRequest { Type = ProfileType.GooglePlay, ProfileId = "key", Proof = "secret", PlayerId = host.Id };
        Assert.Equal(ErrorCode.Success, (await host.Account.RegisterProfileAsync(key, host.Headers)).Status.Code);
        var fresh = await host.Account.RegisterProfileAsync(new ProfileRegistrationRequest { Type = ProfileType.Device, ProfileId = "host-4" }, host.Headers);
        Assert.True(fresh.Created);
        server.HostDevice = "host-5";
        Assert.Equal(fresh.Profile.PlayerId, await AccountOf("host-5"));

        // The host returns to the old account with its key, also on a second computer.
        foreach (var device in (string[])["host-5", "laptop"])
            await host.Account.RestoreProfileAsync(new() { Type = key.Type, ProfileId = key.ProfileId, Proof = key.Proof, DeviceId = device });
        server.HostDevice = "host-6";
        Assert.Equal(host.Id, (await Open("host-6", "somebody else")).Profile?.PlayerId);
        // The laptop may open the account, too, but not while the host's computer holds the session.
        Assert.Equal(ErrorCode.PlayerCreatesessionSessionMismatch, (await Open("laptop", host.Id)).Status.Code);

        // No host is stored, and the host registered a minute after the server's first start. Only the host's own game can tell which account it is.
        accounts.Run(store => store.Execute("DELETE FROM facts WHERE name = 'host'"));
        SetRegistered(host, 60);
        server.HostDevice = "host-7";
        Assert.Equal(host.Id, (await Open("host-7", host.Id)).Profile?.PlayerId);

        // Signs in as a game that remembers no account. Returns the account that the server gives it.
        async Task<string> AccountOf(string device) => (await server.NewPlayerAsync(device)).Id;
    }

    [Fact]
    public async Task An_update_changes_what_a_player_wears_and_nothing_else()
    {
        await using var server = await RunningServer.StartAsync();
        var player = await server.NewPlayerAsync();
        var sent = await player.RecordAsync();
        sent.Wallet["gold"] = 1_000_000;
        sent.Stats["trpLC"] = new Value { IntValue = 9000 };
        sent.Inventory.Items.Add("IGH-002");
        sent.Inventory.Equipped.Add(new EquippedItem { Slot = "hat", ItemId = "IGH-001" });
        sent.Inventory.Equipped.Add(new EquippedItem { Slot = "color", ItemId = "7" });
        sent.Inventory.Equipped.Add(new EquippedItem { Slot = "skin", ItemId = "IGSK-2-1" }); // not owned
        sent.Inventory.Equipped.Add(new EquippedItem { Slot = "pet", ItemId = "WPN-1-1" }); // owned, but a weapon
        sent.Inventory.Equipped.Single(slot => slot.Slot == "IGS-1-Skin").ItemId = "IGSK-2-DEFAULT"; // owned, but for another hero
        sent.Inventory.Equipped.Add(new EquippedItem { Slot = "IGS-1-Skin", ItemId = "IGSK-1-2" }); // for that hero, but not owned
        sent.CreatorCode = "UNKNOWN";

        var updated = await player.Account.UpdatePlayerForGameAsync(new UpdatePlayerForGameRequest { PlayerId = player.Id, PlayerForGame = sent },
            player.Headers);

        var record = updated.PlayerForGame;
        var worn = record.Inventory.Equipped.ToDictionary(slot => slot.Slot, slot => slot.ItemId);
        Assert.Equal(("IGH-001", "7", "IGS-1", "IGP-000"), (worn["hat"], worn["color"], worn["skin"], worn["pet"]));
        Assert.Equal("IGSK-1-DEFAULT", worn["IGS-1-Skin"]);
        Assert.Equal(50, record.Wallet["gold"]);
        Assert.Equal(0, record.Stats["trpLC"].IntValue);
        Assert.DoesNotContain("IGH-002", record.Inventory.Items);
        Assert.Equal("", record.CreatorCode);
    }

    [Fact]
    public async Task A_session_can_change_only_its_own_players_account()
    {
        await using var server = await RunningServer.StartAsync();
        var player = await server.NewPlayerAsync("device-1");
        var other = await server.NewPlayerAsync("device-2");

        var claim = new UpdateClientManagedPlayerRequest { GameId = "zun", PlayerId = other.Id, ClientDataAsJson = "{}" };
        var refused = await Assert.ThrowsAsync<RpcException>(() => player.Account.UpdateClientManagedPlayerAsync(claim, player.Headers).ResponseAsync);
        Assert.Equal(StatusCode.Unauthenticated, refused.StatusCode);

        var seen = await player.Account.GetPlayerAsync(new GetPlayerRequest { PlayerId = other.Id }, player.Headers);
        Assert.Equal(other.Profile.DisplayName, seen.Profile.DisplayName);
        Assert.Empty(seen.Profile.Profiles);
    }

    [Fact]
    public async Task An_account_is_deleted_once_the_waiting_period_after_the_request_is_over()
    {
        await using var server = await RunningServer.StartAsync();
        var player = await server.NewPlayerAsync();
        var asked = await player.Account.CreatePlayerDeleteAsync(new CreatePlayerDeleteRequest { PlayerId = player.Id }, player.Headers);
        var pending = await player.Account.GetPlayerAsync(new GetPlayerRequest { PlayerId = player.Id }, player.Headers);
        Assert.Equal((ErrorCode.PlayerDeleterequestRegistered, player.Id), (pending.Status.Code, pending.Profile.PlayerId));
        Assert.Equal(asked.ExpiryTime,
            (await player.Account.GetPlayerDeleteAsync(new GetPlayerDeleteRequest { PlayerId = player.Id }, player.Headers)).ExpiryTime);

        // The player may change their mind for 14 days.
        foreach (var (days, isDeleted) in new[]
        {
            (30, false), // The first date past the deadline may be wrong, so the 14 days begin again.
            (-30, false), // They also begin again when the date is set back.
            (10, false),
            (30, false), // This is the first date past the new deadline.
            (15, true),
        })
        {
            server.Local.Clock.Advance(TimeSpan.FromDays(days));
            var session = await player.Account.CreateSessionAsync(new CreateSessionRequest { PlayerId = player.Id, DeviceId = "device-1" });
            Assert.Equal(isDeleted ? ErrorCode.InvalidPlayer : ErrorCode.Success, session.Status.Code);
        }
        Assert.NotEqual(player.Id, (await server.NewPlayerAsync()).Id);
    }

    [Fact]
    public async Task An_account_whose_deletion_was_cancelled_is_kept()
    {
        await using var server = await RunningServer.StartAsync();
        var player = await server.NewPlayerAsync();
        await player.Account.CreatePlayerDeleteAsync(new CreatePlayerDeleteRequest { PlayerId = player.Id }, player.Headers);
        await player.Account.KeepPlayerAsync(new KeepPlayerRequest { PlayerId = player.Id }, player.Headers);
        Assert.Equal(ErrorCode.Success, (await player.Account.GetPlayerAsync(new GetPlayerRequest { PlayerId = player.Id }, player.Headers)).Status.Code);
        // An account that is to be deleted survives the first date past its deadline, but not the second.
        for (var look = 0; look < 2; look++)
        {
            server.Local.Clock.Advance(TimeSpan.FromDays(30));
            Assert.Equal(player.Id, (await server.NewPlayerAsync()).Id);
        }
    }

    [Fact]
    public async Task Configuration_files_are_listed_with_the_hash_of_what_is_served()
    {
        await using var server = await RunningServer.StartAsync();
        var client = new Config.ConfigClient(server.Connect());
        var listed = (await client.GetStatusAsync(new GetStatusRequest())).Entries;
        Assert.Contains(listed, entry => entry is { Name: "heros", Label: "2.0" });
        Assert.Contains(listed, entry => entry is { Name: "analytics", Label: "1.0" });
        foreach (var entry in listed)
        {
            var file = await client.FetchConfigAsync(new FetchConfigRequest { Name = entry.Name, Label = entry.Label });
            Assert.Equal(entry.Hash, Protocol.ConfigHash.Of(file.Config));
        }
        var refused = await client.FetchConfigAsync(new FetchConfigRequest { Name = "../rules/players", Label = "1.0" });
        Assert.Equal(ErrorCode.ConfigFetchconfigInvalidConfigId, refused.Status.Code);
    }
}
