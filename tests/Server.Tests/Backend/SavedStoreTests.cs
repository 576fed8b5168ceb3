using System.Text.Json.Nodes;
using Microsoft.Data.Sqlite;

namespace Server.Tests;

/// <summary>What players have saved with older games; `Saved` keeps a store of each.</summary>
public sealed class SavedStoreTests : IDisposable
{
    readonly DirectoryInfo _data = Directory.CreateTempSubdirectory("quorrels-saved-");

    public void Dispose() => _data.Delete(recursive: true);

    [Theory]
    [InlineData("first", "t4r7gedo1v89x97i9q6g")]
    public void An_older_game_s_account_opens_and_keeps_all_that_it_held(string saved, string player)
    {
        Run(File.ReadAllText(Path.Combine(GameFolders.Content, $"../tests/Server.Tests/Backend/Saved/{saved}.sql")));
        var before = Data();
        using (var store = new AccountStore(_data.FullName))
            store.Run(transaction => transaction.Find(player)!.Country = "FR");
        before["Country"] = "FR";
        AssertKept(before, Data(), "account");
        Assert.Equal(Run("SELECT trophies FROM accounts"), Run($"SELECT score FROM standings WHERE board = '' AND account = '{player}'"));
        Assert.Equal(player, Run("SELECT account FROM names"));
    }

    [Fact]
    public void A_store_of_a_newer_game_is_left_alone()
    {
        Run("PRAGMA user_version = 1000");
        Assert.Contains("newer version", Assert.Throws<InvalidDataException>(() => new AccountStore(_data.FullName)).Message);
    }

    [Fact]
    public void A_damaged_store_is_left_alone_and_named()
    {
        var file = Path.Combine(_data.FullName, "accounts.db");
        var rubbish = new string('x', 10_000);
        File.WriteAllText(file, rubbish);
        Assert.Contains(file, Assert.Throws<InvalidDataException>(() => new AccountStore(_data.FullName)).Message);
        Assert.Equal(rubbish, File.ReadAllText(file));
    }

    [Fact]
    public void One_of_the_first_crates_that_the_table_lists_no_more_opens_like_any_other()
    {
        var content = new GameContent(GameFolders.Content);
        var crates = new Crates(content.Rules.Read<CrateRules>() with { First = [] }, new Catalogue(content), new Random(1));
        var game = new GameRecord { Slots = [new CrateSlot { Crate = "crate_common", First = 2, AvailableAt = 0 }] };
        Assert.Single(crates.Row(game, now: 1));
        Assert.Equal(Api.ErrorCode.Success, crates.Open(game, 0, "crate_common", now: 1, out var contents));
        Assert.NotEmpty(contents);
    }

    JsonNode Data() => JsonNode.Parse((string)Run("SELECT data FROM accounts")!)!;

    object? Run(string sql)
    {
        using var store = new SqliteConnection($"Data Source={Path.Combine(_data.FullName, "accounts.db")};Pooling=False");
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
