using System.Globalization;
using System.Text.Json;
using Api;
using Google.Protobuf;
using Grpc.Core;
using Protocol;

namespace Server;

/// <summary>Gives the home screen its announcement, once a player has found his feet.</summary>
public sealed class AnnouncementService(Calls calls, InboxRules rules, SeasonPass pass) : Announcement.AnnouncementBase
{
    static readonly JsonParser kParser = new(JsonParser.Settings.Default.WithIgnoreUnknownFields(true));

    /// <summary>Where the news of a season lead: who has played for its pass, or bought it, knows it.</summary>
    const string kPass = "battlepass";

    public override Task<FetchAnnouncementReply> FetchAnnouncement(FetchAnnouncementRequest request, ServerCallContext context) =>
        calls.InGame<FetchAnnouncementReply>(context, request.PlayerId, (call, game) =>
        {
            var season = pass.Season(call.Now);
            bool knowsSeason = game.Pass.Season == season.Number && (game.Pass.IsGolden || game.Pass.Points > 0);
            var open = rules.Announcements.Where(entry => entry.GetProperty("fromMatches").GetInt32() <= game.Statistic(PlayerStatistics.MATCHES)
                && !(knowsSeason && entry.GetProperty("deeplinkData").GetProperty("view").GetString() == kPass)).ToList();
            return open.Count == 0
                ? Calls.Refuse<FetchAnnouncementReply>(ErrorCode.AnnouncementNotFound)
                : new() { Announcement = Read(open[0], season) };
        });

    /// <summary>
    /// The table names the fields as the message does; only the link is a document inside a text. With the season in its id, `{n}`, it is news in each.
    /// </summary>
    static AnnouncementDetail Read(JsonElement entry, Season season)
    {
        var fields = entry.EnumerateObject().ToDictionary(field => field.Name, field => field.Name switch
        {
            "deeplinkData" => (object)field.Value.GetRawText(),
            "id" => field.Value.GetString()!.Replace("{n}", season.Number.ToString(CultureInfo.InvariantCulture)),
            _ => field.Value,
        });
        return kParser.Parse<AnnouncementDetail>(Protocol.Json.Write(fields));
    }
}
