/*
 * Offers one shared entry point for purchases with in-game currency and for those paid with a
 * receipt. Init must run before Instance is used; it creates the client and keeps the handler for
 * player updates. Both public methods end in the private MakePurchase, which hands the client's
 * task to VLSDKManager.Answer together with the code that treats the response.
 */
using Grpc.Core;

namespace Client;

/// <summary>Sends purchases to the server, and updates the player's data before the callback is called.</summary>
public sealed class VLPurchaseRequestManager
{
    static VLPurchaseRequestManager? _instance;

    readonly VLPurchaseClient _purchaseClient;
    readonly Action<VLPlayerGame> onPlayerGameUpdate;

    VLPurchaseRequestManager(ChannelBase channel, Action<VLPlayerGame> onUpdate)
    {
        _purchaseClient = new VLPurchaseClient(channel);
        onPlayerGameUpdate = onUpdate;
    }

    /// <summary>
    /// Throws instead of returning null, so a call made too early fails here and not somewhere
    /// later.
    /// </summary>
    public static VLPurchaseRequestManager Instance => _instance ?? throw new InvalidOperationException("Nothing can be bought before the game has started");

    /// <summary>
    /// Only the first call counts: later ones keep the existing instance, and their channel and
    /// handler are ignored.
    /// </summary>
    public static void Init(ChannelBase channel, Action<VLPlayerGame> onPlayerGameUpdate) =>
        _instance ??= new VLPurchaseRequestManager(channel, onPlayerGameUpdate);

    /// <summary>
    /// Sends an empty product id and receipt, as no store payment is involved. The client uses the
    /// product id as the response's token, so that is empty too.
    /// </summary>
    public void MakePurchaseInGameCurrency(string playerId, string gameId, string itemId, string appliedTo, int quantity, string currency, string actualCost,
        Action<ClaimResponse>? callback, string costId, IReadOnlyDictionary<string, object?>? context = null, string itemType = "") =>
        MakePurchase(playerId, gameId, itemId, appliedTo, quantity, currency, actualCost, productId: "", receipt: "", callback, costId, context, itemType);

    /// <summary>Exchanges the receipt of the pretend store for the item that was paid for.</summary>
    public void VerifyInAppPurchase(string playerId, string gameId, string itemId, string appliedTo, int quantity, string currency, string actualCost,
        string productId, string receipt, Action<ClaimResponse>? callback, string costId,
        IReadOnlyDictionary<string, object?>? context = null, string itemType = "") =>
        MakePurchase(playerId, gameId, itemId, appliedTo, quantity, currency, actualCost, productId, receipt, callback, costId, context, itemType);

    void MakePurchase(string playerId, string gameId, string itemId, string appliedTo, int quantity, string currency, string actualCost,
        string productId, string receipt, Action<ClaimResponse>? callback, string costId, IReadOnlyDictionary<string, object?>? context, string itemType) =>
        VLSDKManager.Answer(_purchaseClient.MakePurchase(playerId, gameId, itemId, appliedTo,
            quantity, currency, actualCost, productId, receipt, costId, context, itemType),
            response =>
            {
                // The player's data is replaced only if the purchase succeeded, the reply contains
                // a record, and the purchase was for this client's own game. The callback below
                // gets the response in every case, failures included, so it must check the result
                // itself.
                if (response is { IsSuccess: true, PlayerGame: { } record } && gameId == VLConstants.ClientGameId) onPlayerGameUpdate(record);
                callback?.Invoke(response);
            });
}
