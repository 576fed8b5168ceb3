using Tarsel;

namespace Client.Tests;

/// <summary>A/B tests: which variant a player gets, and keeps.</summary>
public sealed class TrialTests
{
    /// <summary>Only the blue variant is drawn for new players, since the others have no share in the distribution.</summary>
    static readonly List<ABTestSetting> sVariants =
    [
        new() { Id = "as-is", Variant = "control", IsControl = true },
        new() { Id = "blue", Variant = "blue", Distribution = 5, ABTestGroup = 1 },
        new() { Id = "red", Variant = "red", ABTestGroup = 2 },
    ];

    /// <param name="forcedGroup">Group whose variant the player gets in any case; -1 for none.</param>
    /// <param name="kept">Id of the variant that the player had before; empty for a new player.</param>
    [Theory]
    [InlineData(-1, "", "blue")]
    [InlineData(-1, "red", "red")]
    [InlineData(-1, "gone", "control")]
    [InlineData(2, "", "red")]
    [InlineData(3, "", "control")]
    public void A_player_keeps_the_same_variant_of_an_experiment(int forcedGroup, string kept, string expected)
    {
        using var game = new TestGame();
        LocalStorage.InitializeProvider();
        LocalStorage.Instance.SetString("colour", kept);
        Dictionary<string, object?>? answer = null;
        var trial = new LocalABTest(new ABTestArgs
        {
            key = "colour",
            additionalData = sVariants,
            forceOption = forcedGroup,
            callback = response => answer = response,
        });
        trial.StartTest();
        Assert.Equal(expected, trial.VariantName);
        Assert.Equal(sVariants.Find(variant => variant.Variant == expected)!.Id, answer!["id"]);
    }

    [Fact]
    public void An_experiment_uses_the_default_variant_until_the_first_response_which_is_kept()
    {
        using var game = new TestGame();
        LocalStorage.InitializeProvider();
        var answers = new List<string>();
        ABTestArgs Args() => ABTestManager.GetDDNABTestArgsForModeUnlock(
            response => answers.Add($"{response["iq"]} {response["isDefault"]}"),
            parameterKeys: ["iq"], variantKey: "iq", defaultValue: new Dictionary<string, object?> { ["iq"] = 40 });

        var defaultAsk = DDNAABTest.Ask;
        // A response without a variant leaves the default in place.
        DDNAABTest.Ask = (_, _, answer) => answer([]);
        var first = new DDNAABTest(Args());
        first.StartTest();
        Assert.Equal("IQ__40", first.VariantName);
        // The first response with a variant is stored.
        DDNAABTest.Ask = (_, _, answer) => answer(new() { ["iq"] = 60L });
        new DDNAABTest(Args()).StartTest();
        // From now on, the stored response is used, and no service is asked.
        DDNAABTest.Ask = defaultAsk;
        new DDNAABTest(Args()).StartTest();
        Assert.Equal(["40 True", "60 False", "60 False"], answers);
    }
}
