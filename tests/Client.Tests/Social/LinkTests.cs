/*
 * Sends addresses to the running game as the platform would and records which links come out at
 * the other end. The test class is itself the handler of the deep link manager: Follow raises the
 * event and runs the game briefly, then the manager passes accepted links to ProcessDeeplink,
 * which adds them to mFollowed. Other tests take their links from the game's own generators, so
 * that writing and reading are checked against each other. The remaining ones cover the numbers
 * that describe an invitation and sharing without a callback.
 */
using Engine;
using Protocol;
using Tarsel;
using Tarsel.Core;

namespace Client.Tests;

/// <summary>Links that open the game. The game follows only those that it knows.</summary>
public sealed class LinkTests : IDisposable, IDeeplinkHandler
{
    readonly TestGame mGame = TestGame.BeforeTest();
    readonly List<VLDeeplinkData> mFollowed = [];

    /// <summary>
    /// Field initialisers run before this body, so the game has started by the time the node is
    /// created. Both functions return true, so the manager has no reason to hold a link back.
    /// </summary>
    public LinkTests() => new Node("Links").Add<DeeplinkManager>()
        .Init(this, Scenes.Active, readyToProcessDeeplinkFunc: () => true, checkAndProcessDeeplinkFunc: () => true);

    public void Dispose() => mGame.Dispose();

    void IDeeplinkHandler.ProcessDeeplink(VLDeeplinkData link) => mFollowed.Add(link);
    bool IDeeplinkHandler.IsLoadingDeeplink() => false;
    Task IDeeplinkHandler.PrepareForLink() => Task.CompletedTask;
    /// <summary>
    /// A link with a view other than "join" is unknown here, which lets the test with broken links
    /// check the view of whatever got through.
    /// </summary>
    bool IDeeplinkHandler.Knows(string? view) => view == "join";

    [Theory]
    [InlineData("quorrels", true)]
    [InlineData("https", false)]
    public void Only_the_games_own_links_are_followed(string scheme, bool isFollowed)
    {
        // The room contains a plus sign, a slash and a letter outside ASCII, which are easily lost
        // when an address is encoded and decoded.
        Follow($"{scheme}://play?{Payload("""{"view":"join","room":"QU+Ä/1","type":"ref_acc"}""")}");
        Assert.Equal(isFollowed ? ["QU+Ä/1"] : [], mFollowed.ConvertAll(link => link.Room!));
        // Anybody can write a link, so its type must not report that an invitation was accepted.
        Assert.All(mFollowed, link => Assert.Null(link.DeeplinkType));
    }

    [Fact]
    public void Ten_thousand_broken_links_lead_nowhere_and_the_next_good_one_is_followed()
    {
        var good = "quorrels://play?" + Payload("""{"view":"join","room":"QUACK1","data":{"region":1,"jtype":2},"req":{}}""");
        // The fixed seed yields the same broken links in each run, so a failure can be repeated.
        var chance = new Random(7);
        for (var i = 0; i < 10_000; i++)
        {
            // Half of the links stay within ASCII.
            var afterLastLetter = i % 2 == 0 ? 127 : 0xFFFF;
            var letters = good.ToCharArray();
            for (var mistakes = chance.Next(1, 5); mistakes > 0; mistakes--)
            {
                var place = chance.Next(letters.Length);
                // The upper bound is exclusive. Starting at 32 leaves out control characters,
                // while the wide range includes lone surrogates, which are not valid text.
                letters[place] = (char)chance.Next(32, afterLastLetter);
            }
            // The length can be anything from 0, an empty address, to the whole link.
            var length = chance.Next(letters.Length + 1);
            Follow(new string(letters)[..length]);
        }
        // A link whose only mistakes are in the room code still counts as valid.
        Assert.All(mFollowed, link => Assert.Equal("join", link.View));
        // Some damaged links may have been followed, and Single below needs a list with only the
        // good one.
        mFollowed.Clear();
        Follow(good);
        Assert.Equal("QUACK1", Assert.Single(mFollowed).Room);
    }

    /// <summary>The third generator isn't tested here, because the server shortens its links.</summary>
    [Theory]
    [InlineData(typeof(SingularShareLinkGenerator))]
    [InlineData(typeof(AppsflyerShareLinkGenerator))]
    public void Links_from_the_share_link_generators_are_followed(Type kind)
    {
        GameSettingsManager.ConfigDetails.AndroidRefLinkUrl = "quorrels://play";
        var parameters = new Dictionary<string, string> { [ShareLinkManager.ReferCodeKey] = Encode("""{"view":"join","room":"QU+Ä/1"}""") };
        var links = (IShareLinkGenerator)Activator.CreateInstance(kind)!;
        links.GetShareLink(parameters, (_, link) => Follow(link));
        // The overload that takes the parameters as JSON must lead to the same room as the one
        // with a dictionary.
        links.GetShareLink(Json.Write(parameters), (_, link) => Follow(link));
        Assert.Equal(["QU+Ä/1", "QU+Ä/1"], mFollowed.ConvertAll(link => link.Room!));
    }

    [Fact]
    public void A_link_that_contains_only_an_action_is_followed()
    {
        // Here the action parameter carries the whole link, and there is no refer_code.
        Follow("quorrels://play?action=" + ShareLinkManager.GetCreatorCodeAction(new VLDeeplinkData { View = "join", Room = "QUACK1" }));
        Assert.Equal("QUACK1", Assert.Single(mFollowed).Room);
    }

    /// <summary>The purpose is ten times the number of the kind, plus the number of the place where the invitation was shared, which is 1 to 10.</summary>
    [Theory]
    [InlineData(ReferralType.FriendInvite, SocialMediaShareSource.Whatsapp, 11)]
    [InlineData(ReferralType.FriendInvite, SocialMediaShareSource.Twitter, 20)]
    [InlineData(ReferralType.CreatorCode, SocialMediaShareSource.Youtube, 47)]
    public void The_purpose_number_of_an_invitation_contains_its_kind_and_where_it_was_shared(ReferralType type, SocialMediaShareSource source, int purpose)
    {
        Assert.Equal(purpose, ReferralManager.GetReferralPurpose(type, source));
        // The way back is tricky for place 10: 20 is kind 1 with place 10, whereas a plain
        // division by ten would give kind 2 with place 0.
        Assert.Equal((type, source), (ReferralManager.GetReferralType(purpose), ReferralManager.GetReferralShareSource(purpose)));
    }

    [Fact]
    public void An_invitation_is_shared_even_if_nobody_waits_for_the_result()
    {
        VLShareUtility.ShareImage(SocialMediaShareSource.CopyLink, subject: "", text: "Come and play!", imgUrl: "", callback: null);
        Assert.Equal("Come and play!", Device.Clipboard);
    }

    static string Payload(string link) => "refer_code=" + Encode(link);
    static string Encode(string link) => Util.EncodeDeeplink(ShareLinkManager.eKey, link);

    static void Follow(string address)
    {
        // Linked must have a subscriber, or this throws. The frames that follow give the manager
        // time to handle the link.
        App.Linked!(address);
        App.Advance(0.05f);
    }
}
