using VelMora;

namespace Client.Tests;

public sealed class RemovedFriendsTests : IDisposable
{
    readonly TestGame mGame = TestGame.BeforeTest();

    public void Dispose() => mGame.Dispose();

    [Fact]
    public void A_response_without_removed_friends_keeps_the_known_ones()
    {
        var known = VLClientManagedDataManager.Instance;
        known.SetClientManagedDataJson("""{"sdf":["Ann"],"bu":[["Bob"]],"more":7}""");
        known.SetClientManagedDataJson("");
        Assert.True(known.IsSoftDeleted("Ann"));
        // The list of blocked players was damaged, and is removed when it is read.
        Assert.False(known.IsBlocked("Bob"));
        Assert.Equal("""{"sdf":["Ann"],"more":7}""", known.ClientManagedDataAsJson);
    }
}
