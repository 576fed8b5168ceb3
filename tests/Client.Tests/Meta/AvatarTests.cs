/*
 * Checks through AvatarManager that the latest of two overlapping skin requests wins and that
 * unknown skeleton keys lead to the default hero.
 */
using Engine;

namespace Client.Tests;

public sealed class AvatarTests : IDisposable
{
    readonly TestGame mGame = TestGame.BeforeTest();

    public void Dispose() => mGame.Dispose();

    [Fact]
    public void The_skin_requested_last_wins_even_if_an_earlier_one_takes_longer_to_load()
    {
        var avatars = AvatarManager.Instance;
        var figure = new Node("Figure").Add<Skeleton>();
        // Loads the default skeleton in advance, so the second request can overtake the first.
        var cached = Find(AvatarManager.Info.DEFAULT_SKELETON_ID);
        Task slow = null!;
        TestGame.CallInFrame(() => slow = avatars.SetCharacterSkin("default", figure, "devil"));
        // If the first request were already finished, the two would not overlap and the test would
        // prove nothing.
        Assert.False(slow.IsCompleted);
        _ = avatars.SetCharacterSkin("default", figure, AvatarManager.Info.DEFAULT_SKELETON_ID);
        TestGame.Wait(slow);
        Assert.Same(cached, figure.Data);
    }

    [Theory]
    [InlineData("")]
    [InlineData("qv_sk_nobody")]
    [InlineData("../../etc/passwd")]
    public void A_character_with_an_unknown_skeleton_is_shown_as_the_default_hero(string key)
    {
        var defaultHero = Find(AvatarManager.Info.DEFAULT_SKELETON_ID);
        Assert.NotNull(defaultHero);
        Assert.Same(defaultHero, Find(key));
    }

    /// <summary>
    /// Starts the lookup within a frame and then waits for its task.
    /// </summary>
    static SkeletonData? Find(string key)
    {
        Task<SkeletonData?> found = null!;
        TestGame.CallInFrame(() => found = AvatarManager.Instance.GetSkeletonAssetByKey(key));
        return TestGame.Wait(found);
    }
}
