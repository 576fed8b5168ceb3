using System.Globalization;
using Protocol;

namespace Client;

/// <summary>An A/B test whose variant a service chooses. The first valid response is stored and used from then on.</summary>
public sealed class DDNAABTest(ABTestArgs args) : ABTest(args)
{
    const string kIsDefault = "isDefault";

    /// <summary>Requests the variant for a decision point, and passes the response on.</summary>
    public delegate void VariantRequest(
        string decisionPoint, Dictionary<string, object?>? inputParameters, Action<Dictionary<string, object?>?> onResponse);

    /// <summary>Requests the variant from a service. The default has no service, and never returns a variant.</summary>
    public static VariantRequest Ask { get; set; } = Tarsel.Analytics.DeltaDNAManager.RequestGameParameters;

    /// <summary>Reports the stored variant, or requests one. Only a new response sets <see cref="ABTest.VariantName"/>.</summary>
    public override void StartTest()
    {
        testResponse = new Dictionary<string, object?>(Args.defaultValue);
        if (Json.ReadObject(StoredValue) is { } kept)
        {
            testResponse = kept;
            Report(isDefault: false);
            return;
        }
        var request = (DecisionPointRequest)Args.additionalData!;
        Ask(request.decisionPointName, Args.inputParameters, response => OnResponse(request, response));
    }

    void OnResponse(DecisionPointRequest request, Dictionary<string, object?>? response)
    {
        var isUsable = response?.ContainsKey(request.decisionPointKeys[0]) ?? false;
        if (isUsable)
        {
            testResponse = response!;
            StoredValue = Json.Write(response);
        }
        var variant = testResponse.GetValueOrDefault(request.variantKeyName);
        VariantName = $"{Args.variantNamePrefix}_{Convert.ToString(variant, CultureInfo.InvariantCulture)}";
        Report(isDefault: !isUsable);
        ProcessABTestResult(testResponse);
    }

    void Report(bool isDefault)
    {
        testResponse[kIsDefault] = isDefault;
        Args.callback?.Invoke(testResponse);
    }
}
