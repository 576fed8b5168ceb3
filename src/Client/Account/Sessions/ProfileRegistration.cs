using Api;

namespace Client;

/// <summary>Data for registering a player or linking an identity. Empty values are not sent.</summary>
public sealed record ProfileRegistration
{
    public ProfileType Type { get; init; }

    /// <summary>Id of the device or account, or the phone number.</summary>
    public string ProfileId { get; init; } = "";

    /// <summary>A one-time password, or the platform's token.</summary>
    public string Proof { get; init; } = "";

    /// <summary>The player to whom the identity is linked; empty for a new player.</summary>
    public string PlayerId { get; init; } = "";
    public string UserName { get; init; } = "";
    public string DisplayName { get; init; } = "";
    public string PushToken { get; init; } = "";
    public string ReferralCode { get; init; } = "";

    /// <summary><see cref="Api.Gender.Others"/> is sent as "not specified".</summary>
    public Api.Gender Gender { get; init; } = Api.Gender.Others;
    public string Country { get; init; } = "";

    public ProfileRegistrationRequest ToRequest(string authToken, DeviceType device)
    {
        return new ProfileRegistrationRequest
        {
            // The server stores all devices under this type.
            Type = Type == ProfileType.Device ? ProfileType.AndroidDevice : Type,
            AuthToken = authToken,
            ProfileId = ProfileId,
            Proof = Proof,
            PlayerId = PlayerId,
            Username = UserName,
            DisplayName = DisplayName,
            PushToken = PushToken,
            ReferalCode = ReferralCode,
            Gender = Gender == Api.Gender.Others ? Api.Gender.NotSpecified : Gender,
            Country = Country,
            DeviceId = TarselDeviceInfo.DeviceId,
            Version = VLConstants.ClientAPIVersion,
            DeviceType = device,
        };
    }
}
