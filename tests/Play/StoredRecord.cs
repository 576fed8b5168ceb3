using System.Runtime.CompilerServices;
using System.Text.Json.Nodes;
using Microsoft.Data.Sqlite;

namespace Play;

/// <summary>Reads and changes what a game and its own server have stored about the player.</summary>
static class StoredRecord
{
    /// <summary>Changes the player's record, for example to give them gems or levels that would take days to earn. The game must not be running.</summary>
    /// <param name="name">A new name for the player; null to keep the old one.</param>
    public static void Change(DirectoryInfo data, Action<JsonNode> change, string? name = null)
    {
        using var accounts = Open(data);
        var (id, account) = Find(accounts);
        change(account["Game"]!);
        if (name != null) account["DisplayName"] = name;
        using var write = accounts.CreateCommand();
        write.CommandText = "update accounts set data = $data where id = $id";
        write.Parameters.AddWithValue("$data", account.ToJsonString());
        write.Parameters.AddWithValue("$id", id);
        write.ExecuteNonQuery();
    }

    /// <summary>Changes what this computer has stored about the player.</summary>
    public static void ChangeLocalData(DirectoryInfo data, Action<JsonNode> change)
    {
        string file = data.CreateSubdirectory("Data").GetFiles().Single().FullName;
        var memory = JsonNode.Parse(File.ReadAllText(file))!;
        change(memory);
        File.WriteAllText(file, memory.ToJsonString());
    }

    public static JsonNode Read(DirectoryInfo data)
    {
        using var accounts = Open(data);
        return Find(accounts).Account["Game"]!;
    }

    /// <summary>The value at one place of the record, such as `Wallet.gem`; empty if there is none.</summary>
    public static string ValueOf(DirectoryInfo data, string place) =>
        Query(data, $"json_extract(data, '$.Game.{place}') from accounts where id not like 'bot%'")[0];

    /// <summary>Runs a query, which is given without the word `select`, and returns the first column of its rows.</summary>
    public static List<string> Query(DirectoryInfo data, string question)
    {
        using var accounts = Open(data);
        using var read = accounts.CreateCommand();
        read.CommandText = "select " + question;
        using var row = read.ExecuteReader();
        List<string> answers = [];
        while (row.Read()) answers.Add($"{row.GetValue(0)}");
        return answers;
    }

    /// <summary>Waits until the record on the game's own server meets the condition, even if the game doesn't know it yet.</summary>
    public static Task Until(PlayedGame game, Func<JsonNode, bool> happens, [CallerArgumentExpression(nameof(happens))] string what = "") =>
        new Collector(game).Until(() => Task.FromResult(happens(Read(game.Data))), what);

    /// <summary>Sets the day of the server's first start, from which events and seasons are counted. Must be called before the game is first started.</summary>
    public static void SetFirstDay(DirectoryInfo data, DateTimeOffset day)
    {
        data.CreateSubdirectory("server");
        using var accounts = Open(data);
        using var write = accounts.CreateCommand();
        write.CommandText = "create table facts (name text primary key, value text not null) without rowid; insert into facts values ('first day', $day)";
        write.Parameters.AddWithValue("$day", $"{day.ToUnixTimeSeconds()}");
        write.ExecuteNonQuery();
    }

    static SqliteConnection Open(DirectoryInfo data)
    {
        var accounts = new SqliteConnection($"Data Source={Path.Combine(data.FullName, "server", "accounts.db")};Pooling=False");
        accounts.Open();
        return accounts;
    }

    static (string Id, JsonNode Account) Find(SqliteConnection accounts)
    {
        using var read = accounts.CreateCommand();
        read.CommandText = "select id, data from accounts where id not like 'bot%'";
        using var row = read.ExecuteReader();
        row.Read();
        return (row.GetString(0), JsonNode.Parse(row.GetString(1))!);
    }
}
