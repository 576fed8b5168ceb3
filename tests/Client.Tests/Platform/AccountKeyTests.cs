/*
 * Checks that an account key survives being written out and typed in again, and that its proof
 * depends on the server.
 */
namespace Client.Tests;

public sealed class AccountKeyTests
{
    [Fact]
    public void An_account_key_is_accepted_in_lower_case_with_spaces_but_not_with_a_typo()
    {
        var key = AccountKey.Make();
        var typed = key.ToString().ToLowerInvariant().Replace('-', ' ');
        Assert.Equal(key.Id, AccountKey.Read($"  {typed}\n")!.Id);
        Assert.NotEqual(key.Id, AccountKey.Make().Id);
        // Chooses a replacement that differs from the real character, so that the key is wrong in
        // each run, whatever Make returned.
        var wrongFirst = typed[0] == 'z' ? 'y' : 'z';
        var wrongLast = typed[^1] == '7' ? '8' : '7';
        string[] wrong = ["", typed[..^1], typed[..^1] + wrongLast, wrongFirst + typed[1..], "ключ от квартиры"];
        Assert.All(wrong, slip => Assert.Null(AccountKey.Read(slip)));
    }

    [Fact]
    public void The_proof_of_an_account_key_differs_between_servers()
    {
        var key = AccountKey.Make();
        // A key read back from its text gives the same proof for the same server.
        Assert.Equal(key.ProofFor("one"), AccountKey.Read(key.ToString())!.ProofFor("one"));
        Assert.NotEqual(key.ProofFor("one"), key.ProofFor("other"));
    }
}
