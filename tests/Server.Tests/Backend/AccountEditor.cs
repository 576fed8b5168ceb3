using Microsoft.Data.Sqlite;

namespace Server.Tests;

/// <summary>Changes and searches accounts directly in the server's database.</summary>
static class AccountEditor
{
    /// <summary>Adds an amount of a currency to the player's wallet.</summary>
    public static void Fill(string dataFolder, string playerId, string currency, int amount) =>
        Change(dataFolder, playerId, $"$.Game.Wallet.{currency}", "ifnull(json_extract(data, $at), 0) + $value", amount);

    /// <summary>Sets a part of the account.</summary>
    /// <param name="place">JSON path of the part.</param>
    public static void Put(string dataFolder, string playerId, string place, string json) => Change(dataFolder, playerId, place, "json($value)", json);

    /// <summary>Returns the names of the tables that still contain the player's ID.</summary>
    public static List<string> TablesWith(string dataFolder, string playerId)
    {
        using var store = new SqliteConnection($"Data Source={Path.Combine(dataFolder, "accounts.db")};Pooling=False");
        store.Open();
        List<string> tables = [.. Rows("SELECT name FROM sqlite_master WHERE type = 'table'").Select(row => $"{row[0]}")];
        return tables.FindAll(table => Rows($"SELECT * FROM {table}").Any(ContainsPlayer));

        bool ContainsPlayer(object[] row) => row.Any(value => $"{value}".Contains(playerId, StringComparison.Ordinal));

        IEnumerable<object[]> Rows(string query)
        {
            using var command = store.CreateCommand();
            command.CommandText = query;
            using var reader = command.ExecuteReader();
            while (reader.Read())
            {
                var row = new object[reader.FieldCount];
                reader.GetValues(row);
                yield return row;
            }
        }
    }

    /// <summary>Sets a part of the account to the result of an SQL expression.</summary>
    /// <param name="expression">Expression that can contain the place as $at and the value as $value.</param>
    static void Change(string dataFolder, string playerId, string place, string expression, object value)
    {
        using var store = new SqliteConnection($"Data Source={Path.Combine(dataFolder, "accounts.db")};Pooling=False");
        store.Open();
        using var command = store.CreateCommand();
        command.CommandText = $"UPDATE accounts SET data = json_set(data, $at, {expression}) WHERE id = $id";
        command.Parameters.AddWithValue("$at", place);
        command.Parameters.AddWithValue("$value", value);
        command.Parameters.AddWithValue("$id", playerId);
        Assert.Equal(1, command.ExecuteNonQuery());
    }
}
