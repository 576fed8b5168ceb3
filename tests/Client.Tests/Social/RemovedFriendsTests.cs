using VelMora;

namespace Client.Tests;

public sealed class RemovedFriendsTests : IDisposable
{
    readonly TestGame mGame = TestGame.BeforeTest();

    public void Dispose() => mGame.Dispose();

    [Fact]
    public void An_answer_without_a_list_takes_nothing_from_the_one_at_hand()
    {
        var known = VLClientManagedDataManager.Instance;
        known.SetClientManagedDataJson("""{"sdf":["Ann"],"bu":[["Bob"]],"more":7}""");
        known.SetClientManagedDataJson("");
        Assert.True(known.IsSoftDeleted("Ann"));
        Assert.False(known.IsBlocked("Bob"));
        Assert.Equal("""{"sdf":["Ann"],"more":7}""", known.ClientManagedDataAsJson);
    }
}
