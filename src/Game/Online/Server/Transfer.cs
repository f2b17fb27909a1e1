using System.Net;

namespace Vostrane.Game;

/// <summary>Sends and reads the files in requests to a server piece by piece, to know how much of them has been transferred.</summary>
sealed class Transfer
{
    /// <summary>Bytes sent or read at once. Shorter messages aren't counted: they only ask for a file or confirm it.</summary>
    const int Piece = 32 << 10;

    /// <summary>Fraction of the current file that has been transferred, from 0 to 1.</summary>
    public float Share { get; private set; }

    public HttpContent Send(byte[] body)
    {
        Share = 0;
        return new Body(this, body);
    }

    public async Task<byte[]> Read(HttpContent answer, CancellationToken end)
    {
        long length = answer.Headers.ContentLength ?? 0;
        if (length <= Piece)
            return await answer.ReadAsByteArrayAsync(end);
        using Stream stream = await answer.ReadAsStreamAsync(end);
        byte[] content = new byte[length];
        for (int at = 0; at < content.Length; at += Piece)
        {
            int count = Math.Min(Piece, content.Length - at);
            await stream.ReadExactlyAsync(content, at, count, end);
            Share = (float)(at + count) / content.Length;
        }
        return content;
    }

    /// <summary>Content of a request to the server. While it is being sent, it updates <see cref="Share"/>.</summary>
    sealed class Body : HttpContent
    {
        readonly Transfer transfer;
        readonly byte[] content;

        public Body(Transfer transfer, byte[] content)
        {
            (this.transfer, this.content) = (transfer, content);
            Headers.ContentType = new("application/json");
        }

        protected override Task SerializeToStreamAsync(Stream stream, TransportContext? context) =>
            SerializeToStreamAsync(stream, context, default);

        protected override async Task SerializeToStreamAsync(
            Stream stream,
            TransportContext? context,
            CancellationToken end
        )
        {
            for (int at = 0; at < content.Length; at += Piece)
            {
                int count = Math.Min(Piece, content.Length - at);
                await stream.WriteAsync(content.AsMemory(at, count), end);
                if (content.Length > Piece)
                    transfer.Share = (float)(at + count) / content.Length;
            }
        }

        protected override bool TryComputeLength(out long length)
        {
            length = content.Length;
            return true;
        }
    }
}
