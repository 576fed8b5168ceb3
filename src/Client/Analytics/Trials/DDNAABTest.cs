using System.Globalization;
using Protocol;

namespace Client;

/// <summary>A trial whose makers choose the variant. Their first answer is kept for good.</summary>
public sealed class DDNAABTest(ABTestArgs args) : ABTest(args)
{
    const string kIsDefault = "isDefault";

    /// <summary>Asks the makers; before the event log has started, no answer ever comes.</summary>
    public static Action<string, Dictionary<string, object?>?, Action<Dictionary<string, object?>?>> Ask { get; set; } =
        Tarsel.Analytics.DeltaDNAManager.RequestGameParameters;

    public override void StartTest()
    {
        testResponse = new Dictionary<string, object?>(Args.defaultValue);
        if (Json.ReadObject(StoredValue) is not { } kept)
        {
            var request = (DecisionPointRequest)Args.additionalData!;
            Ask(request.decisionPointName, Args.inputParameters, answer => Decide(request, answer));
            return;
        }
        testResponse = kept;
        Answer(isDefault: false);
    }

    void Decide(DecisionPointRequest request, Dictionary<string, object?>? answer)
    {
        var isUsable = answer?.ContainsKey(request.decisionPointKeys[0]) ?? false;
        if (isUsable)
        {
            testResponse = answer!;
            StoredValue = Json.Write(answer);
        }
        VariantName = $"{Args.variantNamePrefix}_{Convert.ToString(testResponse.GetValueOrDefault(request.variantKeyName), CultureInfo.InvariantCulture)}";
        Answer(!isUsable);
        ProcessABTestResult(testResponse);
    }

    void Answer(bool isDefault)
    {
        testResponse[kIsDefault] = isDefault;
        Args.callback?.Invoke(testResponse);
    }
}
