/*
 * Edits the record of a player who isn't a bot, directly in the server's SQLite database. Change
 * loads the account, passes its "Game" part to the callback and stores the whole account again;
 * Read borrows the same path.
 */
using System.Text.Json.Nodes;
using Microsoft.Data.Sqlite;

namespace Play;

/// <summary>The player's record on his own server, while no game runs.</summary>
static class Savings
{
    /// <summary>Gives a player what he would need days for.</summary>
    public static void Change(DirectoryInfo data, Action<JsonNode> change)
    {
        // Without pooling, disposing the connection really closes the database file.
        using var accounts = new SqliteConnection($"Data Source={Path.Combine(data.FullName, "server", "accounts.db")};Pooling=False");
        accounts.Open();
        using var read = accounts.CreateCommand();
        read.CommandText = "select id, data from accounts where id not like 'bot%'";
        string id;
        JsonNode account;
        // The block ends the reader before the update uses the same connection.
        using (var row = read.ExecuteReader())
        {
            row.Read();
            id = row.GetString(0);
            account = JsonNode.Parse(row.GetString(1))!;
        }
        // The callback must edit this node in place, since the account around it is what gets
        // saved.
        change(account["Game"]!);
        using var write = accounts.CreateCommand();
        write.CommandText = "update accounts set data = $data where id = $id";
        write.Parameters.AddWithValue("$data", account.ToJsonString());
        write.Parameters.AddWithValue("$id", id);
        write.ExecuteNonQuery();
    }

    public static JsonNode Read(DirectoryInfo data)
    {
        JsonNode? record = null;
        Change(data, found => record = found.DeepClone());
        return record!;
    }
}
