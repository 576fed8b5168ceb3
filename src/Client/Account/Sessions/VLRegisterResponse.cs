/*
 * Carries the outcome of a registration in get-only properties; on success, VLSessionManager takes
 * the session token from it. Both public constructors fill the data through the private one and
 * then set the status, from which IsSuccess and errMsg are computed.
 */
using Api;

namespace Client;

/// <summary>Result of registering, linking or restoring a player.</summary>
public sealed class VLRegisterResponse
{
    /// <summary>Creates a result from an error code. Every error becomes <see cref="ErrorCode.UnknownError"/>.</summary>
    public VLRegisterResponse(ErrorCode code, string message, VLPlayerProfile? profile = null, string referralDataAsJson = "",
        bool didCreate = false, string token = "", string customDataAsJson = "")
        : this(profile, referralDataAsJson, didCreate, token, customDataAsJson) =>
        ResponseStatus = new Status { Code = code == ErrorCode.Success ? code : ErrorCode.UnknownError, Message = message };

    /// <summary>
    /// Keeps the status as given, so a code such as PlayerRegisterprofileNotRestorable survives,
    /// which the constructor above would turn into UnknownError.
    /// </summary>
    public VLRegisterResponse(Status status, VLPlayerProfile? profile, string referralDataAsJson, bool didCreate, string token, string customDataAsJson)
        : this(profile, referralDataAsJson, didCreate, token, customDataAsJson)
    {
        ResponseStatus = status;
        // IsSuccess reads ResponseStatus, so the assignment must come first. A failed registration
        // leaves the server time untouched.
        if (IsSuccess)
            VLSDKManager.UpdateServerTime(status.ServerTime);
    }

    /// <summary>
    /// Leaves ResponseStatus at its initial empty Status, so a constructor that chains to this one
    /// must set it.
    /// </summary>
    VLRegisterResponse(VLPlayerProfile? profile, string referralDataAsJson, bool didCreate, string token, string customDataAsJson)
    {
        this.profile = profile;
        this.referralDataAsJson = referralDataAsJson;
        this.didCreate = didCreate;
        Token = token;
        CustomDataAsJson = customDataAsJson;
    }

    public Status ResponseStatus { get; } = new();
    public VLPlayerProfile? profile { get; }
    public string referralDataAsJson { get; }

    /// <summary>True if the server has created a new player.</summary>
    public bool didCreate { get; }
    public string Token { get; }
    public string CustomDataAsJson { get; }
    public bool IsSuccess => ResponseStatus.Code == ErrorCode.Success;
    public string errMsg => ResponseStatus.Message;
}
