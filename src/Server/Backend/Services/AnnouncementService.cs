using System.Globalization;
using System.Text.Json;
using Api;
using Google.Protobuf;
using Grpc.Core;
using Protocol;

namespace Server;

/// <summary>Provides the announcement on the home screen, once a player has played some matches.</summary>
public sealed class AnnouncementService(Calls calls, InboxRules rules, SeasonPass pass) : Announcement.AnnouncementBase
{
    static readonly JsonParser kParser = new(JsonParser.Settings.Default.WithIgnoreUnknownFields(true));

    /// <summary>
    /// The view to which an announcement of a new season leads. Players who already have points in the season's pass, or have bought it, don't get this
    /// announcement.
    /// </summary>
    const string kSeasonPassView = "battlepass";

    public override Task<FetchAnnouncementReply> FetchAnnouncement(FetchAnnouncementRequest request, ServerCallContext context) =>
        calls.InGame<FetchAnnouncementReply>(context, request.PlayerId, (call, game) =>
        {
            var season = pass.Season(call.Now);
            bool knowsSeason = game.Pass.Season == season.Number && (game.Pass.IsGolden || game.Pass.Points > 0);
            var open = rules.Announcements.Where(IsOpen).ToList();
            return open.Count == 0
                ? Calls.ReplyWith<FetchAnnouncementReply>(ErrorCode.AnnouncementNotFound)
                : new() { Announcement = Read(open[0], season) };

            bool IsOpen(JsonElement entry)
            {
                if (entry.GetProperty("fromMatches").GetInt32() > game.Statistic(PlayerStatistics.MATCHES))
                    return false;
                bool isKnown = knowsSeason && entry.GetProperty("deeplinkData").GetProperty("view").GetString() == kSeasonPassView;
                return !isKnown;
            }
        });

    /// <summary>
    /// Converts an entry of the table. Its fields are named like those of the message, but the message contains the link as a JSON text. If the id contains
    /// the season as `{n}`, the announcement is new in each season.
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
