/*
 * Adds coins to a wallet entry inside the JSON document of an account row, by a single UPDATE of
 * accounts.db in the server's data folder.
 */
using Microsoft.Data.Sqlite;

namespace Server.Tests;

/// <summary>Gives a player coins past the game, so that a test need not earn them.</summary>
static class Purse
{
    public static void Fill(string dataFolder, string playerId, string currency, int amount)
    {
        using var store = new SqliteConnection($"Data Source={Path.Combine(dataFolder, "accounts.db")};Pooling=False");
        store.Open();
        using var command = store.CreateCommand();
        // A missing entry counts as 0, so adding 500 to it yields 500.
        command.CommandText = "UPDATE accounts SET data = json_set(data, $at, ifnull(json_extract(data, $at), 0) + $amount) WHERE id = $id";
        command.Parameters.AddWithValue("$at", $"$.Game.Wallet.{currency}");
        command.Parameters.AddWithValue("$amount", amount);
        command.Parameters.AddWithValue("$id", playerId);
        // An unknown player ID matches no row and fails the test here.
        Assert.Equal(1, command.ExecuteNonQuery());
    }
}
