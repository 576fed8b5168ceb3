/*
 * Starts from the default values and replaces them with the stored answer or, if there is none,
 * with a usable new one. Either way Answer hands the result to the callback, at once for a stored
 * answer and otherwise after Ask has finished.
 */
using System.Globalization;
using Protocol;

namespace Client;

/// <summary>A trial whose makers choose the variant. Their first answer is kept for good.</summary>
public sealed class DDNAABTest(ABTestArgs args) : ABTest(args)
{
    const string kIsDefault = "isDefault";

    /// <summary>Asks the makers; null if nobody answers. Whoever reports the game's events sets this.</summary>
    public static Func<string, Dictionary<string, object?>?, Task<Dictionary<string, object?>?>> Ask { get; set; } =
        (_, _) => Task.FromResult<Dictionary<string, object?>?>(null);

    public override void StartTest()
    {
        // Copied, because Answer adds a key that must not end up in the shared defaults.
        testResponse = new Dictionary<string, object?>(Args.defaultValue);
        if (Json.ReadObject(StoredValue) is not { } kept)
        {
            Decide((DecisionPointRequest)Args.additionalData!).Forget();
            return;
        }
        testResponse = kept;
        Answer(isDefault: false);
    }

    async Task Decide(DecisionPointRequest request)
    {
        var answer = await Ask(request.decisionPointName, Args.inputParameters);
        var isUsable = answer?.ContainsKey(request.decisionPointKeys[0]) ?? false;
        // An answer without the first decision key isn't stored, so the next start asks again.
        if (isUsable)
        {
            testResponse = answer!;
            StoredValue = Json.Write(answer);
        }
        VariantName = $"{Args.variantNamePrefix}_{Convert.ToString(testResponse.GetValueOrDefault(request.variantKeyName), CultureInfo.InvariantCulture)}";
        Answer(!isUsable);
    }

    void Answer(bool isDefault)
    {
        testResponse[kIsDefault] = isDefault;
        Args.callback?.Invoke(testResponse);
    }
}
