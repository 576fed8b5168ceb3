using System.Text.Json.Nodes;
using Microsoft.Data.Sqlite;

namespace Server.Tests;

/// <summary>Tests damaged databases, and those that other versions of the game have saved. The folder `Saved` contains a database of an old version.</summary>
public sealed class SavedStoreTests : IDisposable
{
    readonly DirectoryInfo _data = Directory.CreateTempSubdirectory("quorrels-saved-");

    string Store => Path.Combine(_data.FullName, "accounts.db");

    public void Dispose() => _data.Delete(recursive: true);

    [Theory]
    [InlineData("first", "t4r7gedo1v89x97i9q6g")]
    public void An_account_saved_by_an_older_version_opens_and_keeps_all_its_data(string saved, string player)
    {
        Run(File.ReadAllText(Path.Combine(GameFolders.Content, $"../tests/Server.Tests/Backend/Saved/{saved}.sql")));
        // Older versions stored the client's document in the account, and only one other season of the pass. Now there are a table and a list for them.
        Run("UPDATE accounts SET data = json_set(data, '$.ClientDocument', '{\"bu\":[]}', '$.Game.Pass.Begun', 5)");
        var before = Data();
        // The new country makes the store write the account again.
        using (var store = new AccountStore(_data.FullName))
            store.Run(transaction => transaction.Find(player)!.Country = "FR");
        before["Country"] = "FR";
        Assert.Equal("{\"bu\":[]}", Run("SELECT document FROM documents"));
        before.AsObject().Remove("ClientDocument");
        Assert.Equal("[5]", Run("SELECT json_extract(data, '$.Game.Pass.OtherSeasons') FROM accounts"));
        before["Game"]!["Pass"]!.AsObject().Remove("Begun");
        AssertKept(before, Data(), "account");
        // The leaderboard of the trophies has an empty name.
        Assert.Equal(Run("SELECT trophies FROM accounts"), Run($"SELECT score FROM standings WHERE board = '' AND account = '{player}'"));
        Assert.Equal(player, Run("SELECT account FROM names"));
    }

    [Fact]
    public void A_database_of_a_newer_version_is_refused()
    {
        Run("PRAGMA user_version = 1000");
        Assert.Contains("newer version", Assert.Throws<InvalidDataException>(() => new AccountStore(_data.FullName)).Message);
    }

    [Theory]
    [InlineData(0, 10_000)] // the beginning, which says what kind of file it is
    [InlineData(100_000, 8192)] // some data farther back
    public void A_damaged_database_is_left_unchanged_and_the_error_names_its_file(int from, int length)
    {
        CrowdTests.Fill(_data.FullName, count: 200, trophies: i => i, "Pixel");
        var saved = File.ReadAllBytes(Store);
        Array.Fill(saved, (byte)'x', from, length);
        File.WriteAllBytes(Store, saved);
        AssertRefused("damaged");
        Assert.Equal(saved, File.ReadAllBytes(Store));
    }

    [Fact]
    public void An_empty_database_or_a_damaged_certificate_causes_an_error_that_names_the_file()
    {
        ServerCertificate.LoadOrCreate(_data.FullName).Dispose();
        File.WriteAllText(Store, "");
        AssertRefused("empty");
        File.Delete(Store);
        // Without a file, a new database is created, which can be opened again.
        new AccountStore(_data.FullName).Dispose();
        new AccountStore(_data.FullName).Dispose();

        var certificate = Path.Combine(_data.FullName, "certificate.pfx");
        foreach (var damage in new[] { "x", "" })
        {
            File.WriteAllText(certificate, damage);
            Assert.Contains(certificate, Assert.Throws<InvalidDataException>(() => ServerCertificate.LoadOrCreate(_data.FullName)).Message);
        }
    }

    [Fact]
    public void A_first_crate_that_has_been_removed_from_the_rules_still_opens()
    {
        var content = new GameContent(GameFolders.Content);
        var crates = new Crates(content.Rules.Read<CrateRules>() with { First = [] }, content.Rules.Read<CrateRow>(), new Catalogue(content), new Random(1));
        // The slot refers to the third of the first crates, but the rules no longer list any.
        var game = new GameRecord { Slots = [new CrateSlot { Crate = "crate_common", First = 2, AvailableAt = 0 }] };
        Assert.Single(crates.Row(game, now: 1));
        Assert.Equal(Api.ErrorCode.Success, crates.Open(game, index: 0, "crate_common", now: 1, out var contents));
        Assert.NotEmpty(contents);
    }

    void AssertRefused(string why)
    {
        var message = Assert.Throws<InvalidDataException>(() => new AccountStore(_data.FullName)).Message;
        Assert.Contains(Store, message);
        Assert.Contains(why, message);
    }

    JsonNode Data() => JsonNode.Parse((string)Run("SELECT data FROM accounts")!)!;

    object? Run(string sql)
    {
        using var store = new SqliteConnection($"Data Source={Store};Pooling=False");
        store.Open();
        using var command = store.CreateCommand();
        command.CommandText = sql;
        return command.ExecuteScalar();
    }

    static void AssertKept(JsonNode? before, JsonNode? after, string place)
    {
        if (before is JsonObject old)
            foreach (var (key, value) in old) AssertKept(value, after![key], $"{place} {key}");
        else if (before is JsonArray list)
            for (int i = 0; i < list.Count; i++) AssertKept(list[i], after![i], $"{place} [{i}]");
        else Assert.True(JsonNode.DeepEquals(before, after), $"{place} was {before}, is {after}");
    }
}
