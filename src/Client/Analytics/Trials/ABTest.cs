namespace Client;

/// <summary>Base class for A/B tests, in which players get different variants of the game.</summary>
public abstract class ABTest(ABTestArgs args)
{
    protected ABTestArgs Args => args;

    public string StoredKey => args.key;
    public string ABTestEventName => args.testEventName;
    public bool IsActive { get; private set; } = true;
    public string VariantName { get; protected set; } = "";
    public Dictionary<string, object?> testResponse { get; protected set; } = [];

    protected string StoredValue
    {
        get => StoredKey == "" ? "" : LocalStorage.Instance.GetStringOrDefault(StoredKey);
        set
        {
            if (StoredKey != "")
                LocalStorage.Instance.SetString(StoredKey, value);
        }
    }

    public abstract void StartTest();

    /// <summary>
    /// Called with the result of the test, after <see cref="ABTestArgs.callback"/>. A <see cref="DDNAABTest"/> doesn't call it for a stored result.
    /// </summary>
    public virtual void ProcessABTestResult(Dictionary<string, object?> gameParameters)
    {
    }

    public virtual void ProcessABTestStopped()
    {
    }

    public virtual void StopTest()
    {
        IsActive = false;
        ProcessABTestStopped();
    }
}
