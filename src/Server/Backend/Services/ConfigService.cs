/*
 * Lists the configuration files and returns the text of a single one, both through calls.OfAnyone,
 * which takes no player id.
 */
using Api;
using Grpc.Core;

namespace Server;

/// <summary>Serves the configuration files that clients keep copies of.</summary>
public sealed class ConfigService(Calls calls, ConfigFiles files) : Config.ConfigBase
{
    public override Task<GetStatusReply> GetStatus(GetStatusRequest request, ServerCallContext context) =>
        calls.OfAnyone(context, _ => new GetStatusReply { Entries = { files.Entries } });

    public override Task<FetchConfigReply> FetchConfig(FetchConfigRequest request, ServerCallContext context) =>
        calls.OfAnyone(context, _ =>
        {
            // Name and label select the file together. If there is none for the pair, the reply
            // has an error code and no text.
            if (files.Find(request.Name, request.Label) is not { } text)
                return Calls.ReplyWith<FetchConfigReply>(ErrorCode.ConfigFetchconfigInvalidConfigId);
            return new FetchConfigReply { Config = text };
        });
}
