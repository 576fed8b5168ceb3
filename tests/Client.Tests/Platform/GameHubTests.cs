/*
 * Tests two layers of the game hub code: AbstractGameHub through the small subclass Hub, whose
 * sign-in state the test sets, and GameHubManager with a linked Google Play profile. Hub's
 * callbacks arrive in Reports, which keeps them as text until Take empties the list, so each check
 * sees only what came after the previous one. The game reads its content from a temporary folder,
 * so the screen manager is written there before the game is made, and the folder is deleted only
 * after the game is disposed.
 */
using Engine;
using Tarsel.GameHub;

namespace Client.Tests;

public sealed class GameHubTests : IDisposable
{
    const string kManager = """<Node name="Screens"><UIManager rootCanvas="#Root"/><Node name="Root" rect="stretch"><Canvas/></Node></Node>""";

    readonly DirectoryInfo mContent = Directory.CreateTempSubdirectory("quorrels-hubs-");
    readonly TestGame mGame;
    readonly Reports mReports = new();
    readonly Hub mHub;

    public GameHubTests()
    {
        var screens = mContent.CreateSubdirectory("screens").FullName;
        File.WriteAllText(Path.Combine(screens, "Manager.xml"), kManager);
        mGame = TestGame.BeforeTest(mContent.FullName);
        Content.Get<Template>("Manager")!.Make();
        mHub = new Hub(mReports);
    }

    public void Dispose()
    {
        mGame.Dispose();
        mContent.Delete(recursive: true);
    }

    [Fact]
    public void The_leaderboard_opens_once_after_the_required_sign_in()
    {
        // The leaderboard waits for the sign-in. Until then, other requests are refused.
        mHub.ShowLeaderboard();
        // This is refused at once and reported as False, while the leaderboard request reports
        // nothing yet because it is still waiting.
        mHub.ShowAchievements();
        Assert.Equal(["achievements False"], mReports.Take());
        // A failed sign-in cancels the request.
        mHub.ProcessAuthentication(success: false);
        // The user's details arrive after the request was cancelled, so even a success opens
        // nothing.
        mHub.ProcessLoadUserDetails(success: true);
        Assert.Empty(mReports.Take());

        mHub.ShowLeaderboard();
        mHub.IsSignedIn = true;
        mHub.ProcessLoadUserDetails(success: true);
        // The first call has used up the request, so the second must not open the leaderboard
        // again.
        mHub.ProcessLoadUserDetails(success: true);
        Assert.Equal(["leaderboard True"], mReports.Take());
    }

    /// <summary>
    /// The hub is made with a refresh time of 60 seconds. An image of 58 seconds is still used,
    /// while one of exactly 60 is already too old.
    /// </summary>
    [Theory]
    [InlineData(58, true)]
    [InlineData(60, false)]
    public void A_saved_avatar_image_is_used_for_one_minute(int age, bool isUsed)
    {
        // The id comes from the platform. Even one like this must not lead out of the folder of the saved images.
        var user = new GameHubLocalUser("../../somebody", "Mopsy");
        user.SetImage(new Texture(3, 2));
        mHub.SaveAvatarToFile(user);
        // Single fails unless exactly one file is in this folder, so it also proves that the id
        // didn't lead the image elsewhere.
        var file = Directory.GetFiles(Path.Combine(Files.Data, "social_images")).Single();
        // Ages the file against the game's clock instead of waiting.
        File.SetLastWriteTimeUtc(file, Clock.Utc.AddSeconds(-age));
        // Replaces the user's image with the saved one or, if that is too old, with null.
        mHub.LoadAvatarFromFile(user);
        // The saved texture is 3 wide, which tells it from no image.
        Assert.Equal(isUsed ? 3 : null, user.image?.Width);
    }

    [Fact]
    public void A_player_with_an_account_key_is_signed_in_without_a_prompt_but_not_offline()
    {
        List<string> heard = [];
        GameHubManager.Init(new Node("Listener"), onLoginCallback: null, onLogoutCallback: null, networkNotReachableEvent: () => heard.Add("offline"),
            initHubsImmediately: false, supportFBLogin: true);
        var hubs = GameHubManager.Instance!;
        hubs.OnSocialLogin += (success, type) => heard.Add($"{type} {success}");
        VLSDKManager.Instance.SDK.CurrPlayerProfile = new VLPlayerProfile { profiles = [new() { type = VLProfileType.GOOGLEPLAYER, profileId = "key" }] };

        Device.Network = Network.Local;
        // A local network is enough for this, and the sign-in must be complete when the call
        // returns, since the clock doesn't run before the check.
        hubs.Authenticate(GameHubType.GooglePlay, callNetworkConnectionMethod: true);
        Assert.True(QZSocialAccountManager.IsPlayerLinkedToGameHub(GameHubType.GooglePlay));
        TestGame.GoOffline();
        // Signing out works without a network and is reported as a login event with False.
        hubs.Logout(GameHubType.GooglePlay, callNetworkConnectionMethod: false);
        Assert.False(QZSocialAccountManager.IsPlayerLinkedToGameHub(GameHubType.GooglePlay));
        hubs.Authenticate(GameHubType.GooglePlay, callNetworkConnectionMethod: true);
        // The last attempt adds only "offline": without a network there is no login event, neither
        // True nor False.
        Assert.Equal(["GooglePlay True", "GooglePlay False", "offline"], heard);
    }

    /// <summary>A platform that never signs anybody in by itself.</summary>
    sealed class Hub(AbstractGameHubCallback callback) : AbstractGameHub(GameHubType.GooglePlay, callback, avatarRefreshTime: 60)
    {
        public bool IsSignedIn { get; set; }
        public override string HubName => "";
        public override bool IsUserAuthenticated() => IsSignedIn;
        /// <summary>
        /// Does nothing, so a request stays pending until the test itself calls one of the Process
        /// methods.
        /// </summary>
        public override void Authenticate() { }
    }

    sealed class Reports : AbstractGameHubCallback
    {
        readonly List<string> mAll = [];

        public string[] Take()
        {
            string[] all = [.. mAll];
            mAll.Clear();
            return all;
        }

        public override void ProcessShowLeaderboard(bool success) => mAll.Add($"leaderboard {success}");
        public override void ProcessShowAchievements(bool success) => mAll.Add($"achievements {success}");
    }
}
