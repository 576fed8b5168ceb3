namespace Client;

/// <summary>Base class for handlers that form a chain: one that has nothing to show asks the next one.</summary>
public abstract class PromotionHandler : IPromotionsHandler
{
    PromotionHandler? successor;

    protected IPromotionManager promotionManager { get; private set; } = null!;

    public void Init(IPromotionManager promotionManager)
    {
        this.promotionManager = promotionManager;
        successor?.Init(promotionManager);
    }

    /// <summary>Sets the handler to ask if this one has nothing to show. Returns this handler, not the next one.</summary>
    public PromotionHandler SetNext(PromotionHandler successor)
    {
        this.successor = successor;
        return this;
    }

    public virtual void HandleRequest(Action<PopUp.Data?> callback)
    {
        if (successor is null) callback(null);
        else successor.HandleRequest(callback);
    }
}
