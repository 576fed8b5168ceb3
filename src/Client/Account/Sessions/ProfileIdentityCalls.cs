/*
 * Puts an identity into a ProfileRegistration and hands it to VLPlayerClient.RegisterProfileType,
 * which sends it to the server and keeps the token of a successful reply. Each method works on a
 * copy of the caller's details made by a with expression, so the caller's record stays as it was,
 * and the Type, ProfileId and Proof in the copy are replaced. The Register methods leave its
 * PlayerId alone, while the Link methods run through LinkProfileTypeForPlayer, which fills it in.
 * That id later decides how a failure is treated.
 */
using Api;

namespace Client;

/// <summary>
/// Registers players with an identity (a device, a phone or a platform's account), or links an identity to an existing player. If <c>isOTPRequired</c> is true,
/// the token of a phone, e-mail address or Facebook account must not be empty. For other identities, it has no effect.
/// </summary>
public static class ProfileIdentityCalls
{
    extension(VLPlayerClient client)
    {
        public Task<VLRegisterResponse> RegisterDevice(string deviceId, string token, ProfileRegistration details) =>
            client.RegisterProfileType(details with { Type = ProfileType.Device, ProfileId = deviceId, Proof = token });

        public Task<VLRegisterResponse> RegisterPhone(bool isOTPRequired, string phoneNumber, string token, ProfileRegistration details) =>
            client.RegisterProfileType(details with { Type = ProfileType.Phone, ProfileId = phoneNumber, Proof = token }, isOTPRequired);

        // The flag is fixed at true, so an empty token is refused locally with
        // PlayerValidatesessionInvalidToken and no call is made.
        public Task<VLRegisterResponse> RegisterFacebook(string accountId, string token, ProfileRegistration details) =>
            client.RegisterProfileType(details with { Type = ProfileType.Facebook, ProfileId = accountId, Proof = token }, isOTPRequired: true);

        public Task<VLRegisterResponse> RegisterGooglePlay(string accountId, string token, ProfileRegistration details) =>
            client.RegisterProfileType(details with { Type = ProfileType.GooglePlay, ProfileId = accountId, Proof = token });

        public Task<VLRegisterResponse> RegisterGameCenter(string accountId, string token, ProfileRegistration details) =>
            client.RegisterProfileType(details with { Type = ProfileType.GameCenter, ProfileId = accountId, Proof = token });

        // A PlayerId that isn't empty marks the registration as a link. RegisterProfileType then
        // returns a failure to the caller without reporting it to the session manager, whereas a
        // failure with an empty id is reported like that of a new registration.
        public Task<VLRegisterResponse> LinkProfileTypeForPlayer(
            bool isOTPRequired, string playerId, ProfileType type, string profileId, string token, ProfileRegistration details) =>
            client.RegisterProfileType(details with { PlayerId = playerId, Type = type, ProfileId = profileId, Proof = token }, isOTPRequired);

        public Task<VLRegisterResponse> LinkPhone(bool isOTPRequired, string playerId, string phoneNumber, string token, ProfileRegistration details) =>
            client.LinkProfileTypeForPlayer(isOTPRequired, playerId, ProfileType.Phone, phoneNumber, token, details);

        public Task<VLRegisterResponse> LinkFacebook(string playerId, string accountId, string token, ProfileRegistration details) =>
            client.LinkProfileTypeForPlayer(isOTPRequired: true, playerId, ProfileType.Facebook, accountId, token, details);

        public Task<VLRegisterResponse> LinkGooglePlay(string playerId, string accountId, string token, ProfileRegistration details) =>
            client.LinkProfileTypeForPlayer(isOTPRequired: false, playerId, ProfileType.GooglePlay, accountId, token, details);

        public Task<VLRegisterResponse> LinkGameCenter(string playerId, string accountId, string token, ProfileRegistration details) =>
            client.LinkProfileTypeForPlayer(isOTPRequired: false, playerId, ProfileType.GameCenter, accountId, token, details);
    }
}
