namespace Client;

/// <summary>Base class for the links of a chain: a handler that has nothing to show asks the next one.</summary>
public abstract class PromotionHandler : IPromotionsHandler
{
    PromotionHandler? successor;

    protected IPromotionManager promotionManager { get; private set; } = null!;

    public void Init(IPromotionManager promotionManager)
    {
        this.promotionManager = promotionManager;
        successor?.Init(promotionManager);
    }

    /// <summary>Appends a handler, and returns this one, the head of the chain.</summary>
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
