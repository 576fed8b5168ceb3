namespace Client.Tests;

[Collection(nameof(AccountKeyTests))]
public sealed class AccountKeyTests
{
    [Fact]
    public void A_key_is_read_however_it_is_typed_but_never_with_a_wrong_letter()
    {
        var key = AccountKey.Make();
        var typed = key.ToString().ToLowerInvariant().Replace('-', ' ');
        Assert.Equal(key.Id, AccountKey.Read($"  {typed}\n")!.Id);
        Assert.NotEqual(key.Id, AccountKey.Make().Id);
        var wrongFirst = typed[0] == 'z' ? 'y' : 'z';
        var wrongLast = typed[^1] == '7' ? '8' : '7';
        string[] wrong = ["", typed[..^1], typed[..^1] + wrongLast, wrongFirst + typed[1..], "ключ от квартиры"];
        Assert.All(wrong, slip => Assert.Null(AccountKey.Read(slip)));
    }

    [Fact]
    public void What_proves_a_key_to_one_server_proves_nothing_to_another()
    {
        var key = AccountKey.Make();
        Assert.Equal(key.ProofFor("one"), AccountKey.Read(key.ToString())!.ProofFor("one"));
        Assert.NotEqual(key.ProofFor("one"), key.ProofFor("other"));
    }
}
