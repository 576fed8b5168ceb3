namespace Client;

/// <summary>Checks that the topics and phrases of the quick chat exist as texts.</summary>
sealed class PhraseCheck : IChecksContent
{
    public IEnumerable<string> FindProblems() => Problems(QuickChatManager.GetInstance().All)
        .Concat(Problems(QuickChatGhostGamePlayManager.GetInstance().Items))
        .Concat(Problems(QuickChatHideSeekManager.GetInstance().Items))
        .Concat(Problems(QuickChatJailbreakManager.GetInstance().Items))
        .Concat(Problems(QuickChatLobbyManager.GetInstance().Items))
        .Concat(Problems(QuickChatSRLobbyManager.GetInstance().Items));

    static IEnumerable<string> Problems(List<QuickChaItem> topics) =>
        from topic in topics
        from phrase in topic.SubCategory.Select(phrase => (Id: phrase.SubId, Words: phrase.ActualSubMsg)).Prepend((Id: topic.Id, Words: topic.Name))
        where Texts.Find(phrase.Words) is null
        select $"{phrase.Id} says \"{phrase.Words}\", which is no text";
}
